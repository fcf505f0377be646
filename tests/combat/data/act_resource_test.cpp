#include "combat/data/act_resource.h"

#include "act/actor/pooled_characters_test.h"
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

using LookResources = act::PooledCharactersTest;

// In the quality in which they will be worn.
TEST_F(LookResources, AreThoseOfAllThatIsWorn) {
  EXPECT_THAT(ACTResource::GetEquipResourcePaths(1, "61:130,0,0;21:901,0,0;71:701,0,0;81:801,0,0"),
              ElementsAre("Equipment/Weapon/Sword.prefab", "Equipment/Cloth/GuardCloth.prefab",
                          "Equipment/Cloth/Cloth.mat", "Equipment/Head/GuardHelmet.prefab",
                          "Equipment/Cloth/ClothLow.mat", "Equipment/Manteau/Cape.prefab",
                          "Equipment/Manteau/Cape.mat", "Equipment/Wing/FeatherWingLow.prefab",
                          "Equipment/Effect/Fireflies.prefab", "Equipment/Guard/Owlet.prefab"));
  EXPECT_THAT(ACTResource::GetEquipResourcePaths(99, "11:103,0,1;1:12345,0,0"),
              ElementsAre("Equipment/Weapon/Sword.prefab"));
}
}  // namespace
}  // namespace combat
