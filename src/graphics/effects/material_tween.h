#pragma once

#include <array>
#include <string>

#include "platform/math/color.h"
#include "platform/render/renderer.h"

namespace graphics {
// Fades a value of a material in and out again whenever it is enabled. It shows on its renderer alone: the
// material stays as it is.
template <class T> class MaterialTween : public platform::Component {
 public:
  bool IsLoop = false;
  float StartDelay = 0;  // seconds, once in its life
  float Duration = 0;    // seconds

  // Shares of the duration.
  float FadeInBegin = 0, FadeInEnd = 0.3f, FadeOutBegin = 0.7f, FadeOutEnd = 1;
  T FadeInBeginValue, FadeInEndValue, FadeOutBeginValue, FadeOutEndValue;

  std::string TargetProp;                        // nothing happens to a material without it
  platform::Ref<platform::Renderer> m_renderer;  // null for that of its object

  // Takes over the fields and begins anew. The first frame does so by itself.
  void Init();

 protected:
  MaterialTween(T low, T high);

 private:
  struct Point {
    float time;  // seconds
    T value;
  };

  // Before the fields are taken over.
  virtual void Prepare();

  void OnEnabled() override;
  void OnFirstFrame() override { Init(); }
  void OnFrame() override;

  bool FindsTarget() const;
  void BeginRun();
  void ShowValue();
  void Write(T value);

  std::array<Point, 4> curve{};
  bool hasTarget = false;  // the material has the property
  bool changes = false;    // and the curve has a length
  bool hasWaited = false;
  bool isOnTheWay = false;
  bool hasEnded = false;  // the curve of this run; its duration may go on
  float seconds = 0;      // of this run, or of the delay
};
}  // namespace graphics

class TweenMaterialAttr final : public graphics::MaterialTween<float> {
 public:
  TweenMaterialAttr() : MaterialTween(0, 1) {}
};

class TweenMaterialColor final : public graphics::MaterialTween<platform::Color> {
 public:
  TweenMaterialColor() : MaterialTween(platform::Color::Clear, platform::Color::White) {}
};

// Takes its times from the particles of its object: a run lasts as long as one of them.
class TweenParticleAttr final : public graphics::MaterialTween<float> {
 public:
  TweenParticleAttr() : MaterialTween(0, 1) {}

 private:
  void Prepare() override;
};
