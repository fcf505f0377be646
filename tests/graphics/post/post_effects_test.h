#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "foundation/text/a10001.h"
#include "graphics/post/post_effect_handler.h"
#include "platform/picture/painting_test.h"
#include "resource/shaders/shader_runtime.h"

namespace graphics {
// A camera with all post effects, on a screen of 4 x 4 pixels.
constexpr platform::Color Grey(float light) { return {light, light, light}; }

class PostEffectsTest : public test::PaintingTest {
 protected:
  // Knows the shaders of the effects.
  struct Shaders final : IShaderLoader {
    platform::Ref<platform::Shader> Find(std::string_view name) override {
      if (isEmpty) {
        platform::EngineLog::Error(fmt::format("no shader {}", name));
        return nullptr;
      }
      platform::ShaderDescription description;
      description.supported = areSupported;
      if (name == "PostEffect") description.look = name;
      return platform::Shader::Create(name, description);
    }

    bool isEmpty = false;
    bool areSupported = true;
  };

  PostEffectsTest() {
    a10001::LoadLocal();
    ShaderRuntime::Instance().loader = std::make_unique<Shaders>();
  }
  // A derived fixture may have changed the device.
  void SetUp() override {
    effects.InitAll(*eye);
    Step();
  }

  static Shaders& GetShaders() { return static_cast<Shaders&>(*ShaderRuntime::Instance().loader); }
  template <class Effect> Effect& Get() const { return *eye->GetOwner().Get<Effect>(); }
  // With new effects.
  void Renew() {
    for (const platform::Ref<platform::Component> old :
         std::initializer_list<platform::Ref<platform::Component>>{Get<PostEffectProxy>(), Get<PostEffect>(),
                                                                   Get<ScreenWhite>(), Get<ScreenFog>()})
      DestroyNow(old);
    effects.InitAll(*eye);
  }
  // An action that notes its name.
  platform::Action<> Note(const std::string& name) {
    return platform::Action<>::Unowned([this, name] { notes.push_back(name); });
  }

  // A frame in words: "0.5 end off", with what has been noted since the last one.
  std::string Describe(float value, bool isOn) {
    std::string text = fmt::format("{:.3g}", value);
    for (const std::string& note : std::exchange(notes, {})) text += " " + note;
    return isOn ? text : text + " off";
  }

  PostEffectHandler effects;
  std::vector<std::string> notes;
};
}  // namespace graphics
