#pragma once

#include <vector>

#include "graphics/post/post_effect_names.h"
#include "graphics/post/post_effect_parameters.h"
#include "platform/core/clock.h"
#include "platform/core/delegate.h"
#include "platform/math/vector.h"
#include "platform/render/camera.h"
#include "resource/shaders/effect_material.h"

namespace platform {
class Temporaries;
}

// What is brighter than the threshold glows. Brightness is told as colours are, and may lie above 1.
struct BloomParameters {
  float threshold = 2;
  float maxBrightness = 2.01f;  // of the glow
  float softKnee = 0;           // the share of the threshold in which the glow sets in
  float radius = 7;
  float intensity = 1;
};

struct RadiaBlurParameters {
  enum class QualityPreset { Low = 4, Medium = 8, High = 12 };  // how often the picture is read

  RadialBlur blur{.darkness = 35};
  platform::Vector2 center{0.5f, 0.5f};
  QualityPreset quality = QualityPreset::Medium;
  bool enableVignette = true;
};

struct ScreenDarkParameters {
  float alpha = 0;
  platform::LayerMask layers = 0;  // what stays lit
};

// Changes the picture of its camera: bright things glow, the edges blur, and the world gets dark around some
// layers. Its plays stand still while it is off. A new one of the same kind ends the old one, whose `finish`
// is never called.
class PostEffect final : public platform::Component {
 public:
  void PlayRadialBlur(const RadialBlur& start, const RadialBlur& end, float duration,
                      const platform::Action<>& finish, bool disableOnPlayFinish);
  void PlayScreenDark(float start, float end, float duration, const platform::Action<>& finish,
                      bool disableOnPlayFinish);

  bool isBloomOn = false;
  bool isRadialBlurOn = false;
  bool isScreenDarkOn = false;
  BloomParameters bloom;
  RadiaBlurParameters radialBlur;
  ScreenDarkParameters screenDark;

 private:
  struct PlayData {
    bool PostEffect::*effect;  // the switch of what it plays
    platform::Action<float> moveAction;
    float duration;
    platform::Action<> callback;
    bool disableOnPlayFinish;
    double startTime = platform::Clock::GameTime();
    bool isRunning = true;
  };

  void OnCreated() override;
  void OnFrame() override;
  void OnDrawing() override;
  void OnImage(platform::RenderTexture& source, platform::RenderTexture& target) override;
  void OnDestroyed() override;

  void PlayBase(PlayData play);
  void Finish(size_t place);
  bool Glows() const;
  void SwitchKeywords(platform::Material& look) const;
  void MakeBloom(platform::RenderTexture& source, platform::Material& look,
                 platform::Temporaries& temporaries) const;
  void SetRadialBlur(platform::Material& look) const;
  void MakeDarkness(const platform::RenderTexture& source, platform::Material& look,
                    platform::Temporaries& temporaries);
  platform::Camera& FocusCamera();

  resource::EffectMaterial material = resource::EffectMaterial::Of<&graphics::PostEffectNames::PostEffect>();
  platform::Ref<platform::Camera> focusCamera;  // sees only what stays lit
  std::vector<PlayData> plays;                  // the last of each kind
};
