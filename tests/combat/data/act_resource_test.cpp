/*
 * Checks which asset paths ACTResource lists for the events of a skill, for a single visual effect
 * and for the equipment a character wears. The skill test fills a timeline that the driver already
 * holds, names its events in a spell row and compares the whole list, with its order and repeats.
 * The quality set in the driver decides between the high and the low variant of an effect.
 */
#include "combat/data/act_resource.h"

#include "act/actor/pooled_characters_test.h"
#include "act/system/act_system_driver.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace combat {
namespace {
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;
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
    // The driver gets the timeline while it is still empty. Both sides share the object, so events
    // that a test adds later are found.
    data.SkillsDict.Add(5, timeline);
    driver.SystemData.InitBySerializableData(std::move(data));
  }

  template <class Event> static Event& Add(ACTDataSkill::EventList<Event>& list, int32_t index) {
    list.push_back(std::make_shared<Event>());
    list.back()->EventIndex = index;
    return *list.back();
  }

  const std::shared_ptr<ACTDataSkill> timeline = std::make_shared<ACTDataSkill>();
  ACTSystemDriver& driver = *platform::SceneObject::Create("system")->Add<ACTSystemDriver>();
};

TEST_F(SkillResources, AreThoseOfItsEventsInTheirOrder) {
  Add(timeline->VisualFXList, 1).Perfabs_H_Name = "Assets/Resources/Fx/own";
  Add(timeline->BeHitVisualFXList, 2).Perfabs_H_Name = "Fx/hit";
  // A leading "Assets/Resources/" is cut off, a path without it stays as it is, and the sound
  // without a path is left out.
  Add(timeline->SoundFXList, 3).HitSoundList = {{.ClipPath = "Assets/Resources/a"}, {}, {.ClipPath = "b"}};
  Add(timeline->BeHitSoundFXList, 4).BeHitSoundList = {{{.ClipPath = "c"}}};
  Add(timeline->TracerVisualFXList, 5).TracerList = {{.VisualFXID = 2}, {.VisualFXID = 1}};
  Add(timeline->BulletVisualFXList, 6).BulletList = {{.VisualFXID = 3}};
  // The laser's own effect comes before those of its start and end, giving 1, 2, 3. The empty
  // second laser adds nothing.
  Add(timeline->LaserVisualFXList, 7).LaserList = {{.VisualFXID = 1, .startFXID = 2, .endFXID = 3}, {}};
  Add(timeline->TriggerVisualFXList, 8).Perfabs_H_Name = "Fx/landing";  // a kind that needs none
  Add(timeline->SoundFXList, 9).EventFXType = EventType::LaserVisualFX;
  constexpr int Missing = 10;
  // Event 3 comes first and event 1 twice, to show that the row's order counts and repeats are
  // kept. Event 9 is a sound that calls itself a laser: it is logged and skipped, while index 10,
  // which the timeline lacks, is passed over without a message.
  test::SetRows("spell", {fmt::format("<id>7</id><events>5,3,0;5,9,0;5,{},0;5,1,0;5,2,0;5,4,0;5,5,0;5,6,0;"
                                      "5,7,0;5,8,0;5,1,0</events>",
                                      Missing)});
  EXPECT_THAT(ACTResource::GetSkillResourcePaths(7),
              ElementsAre("a", "b", "Fx/own", "Fx/hit", "c", "Fx/2_high", "Fx/1_high", "Fx/3_high",
                          "Fx/1_high", "Fx/2_high", "Fx/3_high", "Fx/own"));
  EXPECT_THAT(TakeLog(), ElementsAre(HasSubstr("GetSkillResource Error in Skill:7  mainID=5  eventIdx=9  ")));
}

TEST_F(SkillResources, AreThoseForThePlayersQuality) {
  driver.CurVisualQuality = 0;
  EXPECT_THAT(ACTResource::GetVisualFXResourcePaths(2), ElementsAre("Fx/2_low"));
  driver.CurVisualQuality = 1;  // has no template of its own
  EXPECT_THAT(ACTResource::GetVisualFXResourcePaths(2), IsEmpty());
}

using LookResources = act::PooledCharactersTest;

// Paths are for the quality in which the player will see the things.
TEST_F(LookResources, AreThoseOfAllThatIsWorn) {
  EXPECT_THAT(ACTResource::GetEquipResourcePaths(1, "61:130,0,0;21:901,0,0;71:701,0,0;81:801,0,0"),
              ElementsAre("Equipment/Weapon/Sword.prefab", "Equipment/Cloth/GuardCloth.prefab",
                          "Equipment/Cloth/Cloth.mat", "Equipment/Head/GuardHelmet.prefab",
                          "Equipment/Cloth/ClothLow.mat", "Equipment/Manteau/Cape.prefab",
                          "Equipment/Manteau/Cape.mat", "Equipment/Wing/FeatherWingLow.prefab",
                          "Equipment/Effect/Fireflies.prefab", "Equipment/Guard/Owlet.prefab"));
  // Two entries yield one path, so an entry may add nothing without making the call fail.
  EXPECT_THAT(ACTResource::GetEquipResourcePaths(99, "11:103,0,1;1:12345,0,0"),
              ElementsAre("Equipment/Weapon/Sword.prefab"));
}
}  // namespace
}  // namespace combat
