/*
 * Lets the main camera ride on loaded rigs and checks where it is during a ride and how it is
 * given back. Play asks the loader for a rig, follows the hero or one of his bones, and switches
 * the component `motions` off until the ride ends. The loader can hold a rig back, which lets
 * tests stop, replace or destroy a ride before its rig arrives. Whether rigs are cleaned up is
 * read from CountRigs.
 */
#include "act/skill/act_edit_camera_animation.h"

#include <algorithm>

#include "act/skill/skills_test.h"
#include "platform/scene/scene.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using test::IsNear;

struct CameraRides : SkillsTest {
  using SkillsTest::eye, SkillsTest::loader;

  CameraRides() {
    motions = eye->GetOwner().Add("VornMainCamera");
    // The height of the slot tells the rigs apart: with the hero at x = 3, the camera is at {3, 1,
    // 0} on `low` and at {3, 9, 0} on `high`.
    for (const auto& [name, height] : {std::pair("low", 1.0f), std::pair("high", 9.0f)}) {
      const Ref<SceneObject> rig = SceneObject::CreateTemplate(name);
      SceneObject::Create("camera_slot", rig)->GetTransform().SetPosition({0, height, 0});
      loader.templates[name] = rig;
    }
    loader.templates["bare"] = SceneObject::CreateTemplate("bare");
    hero->SetPosition({3, 0, 0});
  }

  void Play(std::string_view rig, std::string_view slot = "") const { ride->Play(rig, 1, *hero, slot); }
  Vector3 Where() const { return eye->GetTransform().GetPosition(); }
  size_t CountRigs() const {
    // The loader keeps a reference to what it has made, and one to a destroyed object tests false,
    // so only living rigs count.
    return std::ranges::count_if(loader.made, [](const auto& rig) { return bool(rig); });
  }

  Ref<Component> motions;
  const Ref<ACTEditCameraAnimation> ride = eye->GetOwner().Add<ACTEditCameraAnimation>();
};

TEST_F(CameraRides, FollowTheirTargetOrItsBone) {
  for (const char* slot : {"", "no such bone", "slot_camera"}) {
    Play("low", slot);
    // Only `slot_camera` begins with an s; the empty name and the unknown bone fall back to the
    // hero's own position.
    const float height = *slot == 's' ? hero->boneController->GetCameraSlot()->GetPosition().y : 0;
    EXPECT_THAT(Where(), IsNear({3, 1 + height, 0})) << "from the first picture on";
    EXPECT_FALSE(motions->IsEnabled());
    hero->SetPosition({3, 0, 4});
    Step(Tick);
    EXPECT_THAT(Where(), IsNear({3, 1 + height, 4}));
    hero->SetPosition({3, 0, 0});
  }
  // Three rides were started, each over the one before, and only the last rig is left.
  EXPECT_EQ(CountRigs(), 1);
  Destroy(Ref(hero->GetOwner()));
  Step(Tick);
  // The last ride followed the bone, so the camera still stands higher than the slot's 1 m: losing
  // the target neither moves it nor ends the ride.
  EXPECT_GT(Where().y, 1);
  EXPECT_FALSE(motions->IsEnabled());
}

TEST_F(CameraRides, StayWhereTheirTargetWentToHisPool) {
  Play("low");
  hero->Reset();
  Step(Tick);
  EXPECT_THAT(Where(), IsNear({3, 1, 0}));
}

// However a ride ends, the camera is free again, where it was at the end, and outlives the scene.
TEST_F(CameraRides, GiveTheCameraBackInEveryWayOut) {
  static constexpr Vector3 Far{0, 0, -100}, Low{3, 1, 0}, High{3, 9, 0};
  const struct {
    const char* name;
    void (*go)(CameraRides& test);
    Vector3 end;
  } cases[] = {
      {"its time is over",
       [](CameraRides& test) {
         // The ride lasts 1 second and still holds after four frames of 0.25; the six common
         // frames below see it end.
         test.Play("low");
         Step(Tick, 4);
         EXPECT_FALSE(test.motions->IsEnabled());
       },
       Low},
      {"it is stopped",
       [](CameraRides& test) {
         test.Play("low");
         test.ride->Stop();
       },
       Low},
      {"it is stopped before the rig has come",
       [](CameraRides& test) {
         // The rig arrives after the stop and must be dropped without touching the camera.
         test.loader.isHeld = true;
         test.Play("low");
         test.ride->Stop();
         test.loader.Deliver();
       },
       Far},
      {"there is no such rig",
       [](CameraRides& test) {
         test.Play("none");
         EXPECT_THAT(test.TakeLog(), test::Lines("切换为相机动画模式失败，因为路径为none找不到资源"));
       },
       Far},
      {"the rig has no slot", [](CameraRides& test) { test.Play("bare"); }, {}},
      {"a rig without a slot is destroyed",
       [](CameraRides& test) {
         test.Play("bare");
         Destroy(test.loader.made.back());
       },
       {}},
      {"another ride takes over",
       [](CameraRides& test) {
         test.Play("low");
         test.loader.isHeld = true;
         test.Play("high");
         // While the next rig is awaited, the camera stays on the old one.
         EXPECT_THAT(test.Where(), IsNear(Low));
         // The same rig is asked for twice before either arrives; one of the two has to go, as
         // does `low`.
         test.Play("high");
         test.loader.Deliver();
         EXPECT_THAT(test.Where(), IsNear(High));
         Step(Tick);
         EXPECT_EQ(test.CountRigs(), 1);
       },
       High},
      {"another scene comes",
       [](CameraRides& test) {
         test.Play("low");
         Scenes::Unload(Scenes::Active());
         Step(Tick);
         EXPECT_FALSE(test.motions->IsEnabled());
       },
       Low},
  };
  for (const auto& [name, go, end] : cases) {
    SCOPED_TRACE(name);
    eye->GetTransform().SetPosition(Far);
    go(*this);
    // These frames add up to 1.5 s, longer than a ride, so what was not stopped ends by itself
    // before the common checks.
    Step(Tick, 6);
    ASSERT_TRUE(eye);
    EXPECT_THAT(Where(), IsNear(end));
    // During a ride the camera hangs below the rig. It must be detached before the rig is
    // destroyed, or it would be destroyed with it.
    EXPECT_FALSE(eye->GetOwner().GetParent());
    EXPECT_TRUE(motions->IsEnabled());
    EXPECT_EQ(CountRigs(), 0);
    loader.isHeld = false;
  }
}

TEST_F(CameraRides, EndWithTheirComponentOrTheCamera) {
  Play("low");
  Destroy(ride);
  Step(Tick);
  EXPECT_THAT(Where(), IsNear({3, 1, 0}));
  EXPECT_TRUE(motions->IsEnabled());
  EXPECT_EQ(CountRigs(), 0);

  const auto next = eye->GetOwner().Add<ACTEditCameraAnimation>();
  loader.isHeld = true;
  next->Play("low", 1, *hero, "");
  // The component goes while its rig is still being loaded, so nobody is left to take the rig on
  // delivery.
  Destroy(next);
  loader.Deliver();
  Step(Tick);
  EXPECT_TRUE(motions->IsEnabled());
  EXPECT_EQ(CountRigs(), 0) << "what came too late is gone";

  loader.isHeld = false;
  eye->GetOwner().Add<ACTEditCameraAnimation>()->Play("low", 1, *hero, "");
  Destroy(Ref(eye->GetOwner()));
  Step(Tick);
  EXPECT_EQ(CountRigs(), 0);
  EXPECT_THAT(TakeLog(), test::Lines("no asset can be loaded")) << "which its motions want to give back";
}

TEST_F(CameraRides, LoseTheCameraWithARigThatSomebodyElseDestroys) {
  Play("low");
  Destroy(loader.made.back());
  Step(Tick);
  EXPECT_FALSE(eye);
  EXPECT_THAT(TakeLog(), test::Lines("no asset can be loaded"));
}
}  // namespace
}  // namespace act
