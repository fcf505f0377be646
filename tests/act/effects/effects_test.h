#pragma once

#include <string>

#include "act/act_test.h"
#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"

namespace act {
// Effects that a camera far behind them can see, in frames of a quarter of a second. The template "spark" is
// an empty object.
class EffectsTest : public ActTest {
 protected:
  using Vector3 = platform::Vector3;
  using Quaternion = platform::Quaternion;
  template <class... Args> using Action = platform::Action<Args...>;

  static constexpr float Tick = 0.25f;

  EffectsTest();

  static ACTVisualFXManager& Manager() { return ACTVisualFXManager::GetInstance(); }
  static void Step(int frames = 1) { ActTest::Step(Tick, frames); }

  // A record whose effect shows a spark and plays until it is stopped.
  static ACTDataVisualFX& MakeRecord(int32_t id,
                                     ACTVFXLocationType location = ACTVFXLocationType::CUSTOM_WORLD);
  static Ref<ACTActor> MakeActor(std::string_view name, Vector3 position);
  // A character at (10, 0, 5) that is twice as large as usual and looks along x. Its hand is at (12, 2, 5),
  // and looks back.
  static Ref<ACTActor> MakeHero();

  // The object of the youngest effect.
  SceneObject& Shown() const { return *loader.made.back(); }
};
}  // namespace act
