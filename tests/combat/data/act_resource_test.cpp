#include "combat/data/act_resource.h"

#include "act/system/act_system_driver.h"
#include "support/game_test.h"

namespace combat {
namespace {
using testing::ElementsAre, testing::IsEmpty;
using Paths = ACTResource::Paths;

// Effects 1 to 3 have paths like "Fx/2_high".
class SkillResources : public test::GameTest {
 protected:
  SkillResources() {
    ACTSerializableData data;
    for (int32_t id = 1; id <= 3; ++id) {
      const auto effect = std::make_shared<ACTDataVisualFX>();
      effect->Perfabs_H_Name = fmt::format("Assets/Resources/Fx/{}_high", id);
      effect->Perfabs_L_Name = fmt::format("Assets/Resources/Fx/{}_low", id);
      data.VisualFXsDict.Add(id, effect);
    }
    driver.SystemData.InitBySerializableData(std::move(data));
  }

  static Paths Collect(const ACTEventBase& event) {
    Paths paths;
    ACTResource::GetEventResources(event, paths);
    return paths;
  }
  template <class Event> static Paths CollectWith(std::string_view effect) {
    const auto event = std::make_shared<Event>();
    event->Perfabs_H_Name = effect;
    return Collect(*event);
  }

  ACTSystemDriver& driver = *platform::SceneObject::Create("system")->Add<ACTSystemDriver>();
};

TEST_F(SkillResources, AreThoseOfEachKindOfEvent) {
  EXPECT_THAT(CollectWith<ACTEventVisualFX>("Assets/Resources/Fx/own"), ElementsAre("Fx/own"));
  EXPECT_THAT(CollectWith<ACTEventBeHitVisualFX>("Fx/hit"), ElementsAre("Fx/hit"));

  ACTEventSoundFX sound;
  sound.HitSoundList = {{.ClipPath = "Assets/Resources/Sound/a"}, {}, {.ClipPath = "Sound/b"}};
  EXPECT_THAT(Collect(sound), ElementsAre("Sound/a", "Sound/b"));
  ACTEventBeHitSoundFX hitSound;
  hitSound.BeHitSoundList = {{{.ClipPath = "Sound/c"}}};
  EXPECT_THAT(Collect(hitSound), ElementsAre("Sound/c"));

  ACTEventTracerVisualFX tracer;
  tracer.TracerList = {{.VisualFXID = 2}, {.VisualFXID = 1}};
  EXPECT_THAT(Collect(tracer), ElementsAre("Fx/2_high", "Fx/1_high"));
  ACTEventBulletVisualFX bullet;
  bullet.BulletList = {{.VisualFXID = 3}};
  EXPECT_THAT(Collect(bullet), ElementsAre("Fx/3_high"));
  ACTEventLaserVisualFX laser;
  laser.LaserList = {{.VisualFXID = 1, .startFXID = 2, .endFXID = 3}, {.VisualFXID = 1}};
  EXPECT_THAT(Collect(laser), ElementsAre("Fx/1_high", "Fx/2_high", "Fx/3_high", "Fx/1_high"));
}

TEST_F(SkillResources, LeaveOutKindsThatNeedNone) {
  EXPECT_THAT(CollectWith<ACTEventTriggerVisualFX>("Fx/landing"), IsEmpty());
  ACTEventBase misfiled;
  misfiled.EventFXType = EventType::LaserVisualFX;
  EXPECT_THAT(Collect(misfiled), IsEmpty());
}

TEST_F(SkillResources, AreThoseForThePlayersQuality) {
  driver.CurVisualQuality = 0;
  EXPECT_THAT(ACTResource::GetVisualFXResourcePaths(2), ElementsAre("Fx/2_low"));
  driver.CurVisualQuality = 1;  // has no template of its own
  EXPECT_THAT(ACTResource::GetVisualFXResourcePaths(2), IsEmpty());
}
}  // namespace
}  // namespace combat
