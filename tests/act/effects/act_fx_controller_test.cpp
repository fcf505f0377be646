/*
 * Checks the effects that an actor keeps ready for landing or taking off. A test sets an effect on
 * the controller, flips the actor's state, and reads from the effect manager how many effects are
 * live. The effects have no end of their own, so that number is the sum of the plays so far.
 */
#include "act/effects/act_fx_controller.h"

#include "act/effects/effects_test.h"
#include "platform/core/clock.h"

namespace act {
namespace {
using namespace platform;
using Effect = std::shared_ptr<ACTEventTriggerVisualFX>;

struct TriggerEffects : EffectsTest {
  static Effect MakeEffect(ACTTriggerFXType type, bool loops, float delay = 0) {
    const auto effect = std::make_shared<ACTEventTriggerVisualFX>();
    effect->TriggerFXType = type;
    effect->IsLoop = loops;
    effect->PlayDelay = delay;
    effect->Duration = -1;
    return effect;
  }
  // Going through false first makes this a new landing even if the actor is on the ground already.
  void Land() const {
    actor->actorState->SetOnGround(false);
    actor->actorState->SetOnGround(true);
  }
  void TakeOff() const {
    actor->actorState->SetOnAir(false);
    actor->actorState->SetOnAir(true);
  }

  const Ref<ACTActor> actor = MakeActor("actor", {});
  ACTFXController& controller = *actor->fxController;
};

TEST_F(TriggerEffects, PlayOnceOrUntilTheyAreRemoved) {
  const Effect dust = MakeEffect(ACTTriggerFXType::OnGround, false);
  const Effect trail = MakeEffect(ACTTriggerFXType::OnAir, true);
  controller.SetTriggerVisualFX(dust);
  controller.SetTriggerVisualFX(trail);
  EXPECT_EQ(Manager().CountLive(), 0);
  Land();
  Land();
  EXPECT_EQ(Manager().CountLive(), 1);
  TakeOff();
  // This one looks the same but is another object. Removal goes by identity, so the trail stays
  // and plays again: one dust and two trails make 3.
  controller.RemoveTriggerVisualFX(MakeEffect(ACTTriggerFXType::OnAir, true));
  TakeOff();
  EXPECT_EQ(Manager().CountLive(), 3);
  controller.RemoveTriggerVisualFX(trail);
  TakeOff();
  EXPECT_EQ(Manager().CountLive(), 3);
}

// The delay is in real time. After two landings within it, the first plays the effect that is set by then,
// and the second nothing.
TEST_F(TriggerEffects, WaitOutTheirDelay) {
  // Slowed to a tenth, scaled time would need at least twenty steps for this delay, so a play
  // within four proves that real time counts.
  Clock::SetTimeScale(0.1f);
  controller.SetTriggerVisualFX(MakeEffect(ACTTriggerFXType::OnGround, false, 0.6f));
  Land();
  Land();
  // Its own delay of 5 isn't waited for, as the wait was fixed at the landing.
  const Effect late = MakeEffect(ACTTriggerFXType::OnGround, false, 5);
  late->Perfabs_H_Name = "spark";
  controller.SetTriggerVisualFX(late);
  Step(2);
  EXPECT_EQ(Manager().CountLive(), 0);
  Step(2);
  EXPECT_EQ(Manager().CountLive(), 1);
  EXPECT_THAT(loader.asked, testing::ElementsAre("spark"));
}

// The effect is used up all the same.
TEST_F(TriggerEffects, PlayNothingOnACharacterThatHidesThem) {
  controller.SetTriggerVisualFX(MakeEffect(ACTTriggerFXType::OnGround, false));
  actor->isHideFX = true;
  Land();
  // Effects are allowed again before the second landing, so the 0 below can't come from hiding.
  actor->isHideFX = false;
  Land();
  EXPECT_EQ(Manager().CountLive(), 0);
}
}  // namespace
}  // namespace act
