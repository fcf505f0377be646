/*
 * Checks that an override controller keeps the clip names of its base and answers with its own
 * clip where one was set, else with the base's.
 */
#include "platform/animation/override_controller.h"

#include "support/world_test.h"

namespace platform {
namespace {
using testing::ElementsAre;
using OverrideControllers = test::WorldTest;

TEST_F(OverrideControllers, PlayTheClipsOfTheirBaseButForThoseThatAreReplaced) {
  const Ref<AnimatorController> base =
      AnimatorController::FromDescription({"beast", {{.name = "walk"}, {.name = "run"}, {.name = "idle"}}});
  const Ref<AnimationClip> limp = AnimationClip::FromDescription({.name = "limp"});
  const Ref<OverrideController> controller = OverrideController::Create(base);
  controller->SetClip("walk", limp);
  // Null counts as a replacement, so idle has no clip and does not fall back to the base.
  controller->SetClip("idle", nullptr);

  EXPECT_THAT(controller->GetClipNames(), ElementsAre("walk", "run", "idle"));
  EXPECT_EQ(controller->GetClip("walk"), limp);
  EXPECT_EQ(controller->GetClip("run"), base->GetClip("run"));
  EXPECT_FALSE(controller->GetClip("idle") || controller->GetClip("limp"));

  // A replacement outlives the base; a clip taken from the base does not.
  DestroyNow(base);
  Step();
  EXPECT_EQ(controller->GetClip("walk"), limp);
  EXPECT_FALSE(controller->GetClip("run"));
}
}  // namespace
}  // namespace platform
