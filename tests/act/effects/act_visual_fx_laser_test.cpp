/*
 * Checks lasers, which are a line from a caster to a target with an effect at both ends. The
 * fixture prepares three records with their templates and the event that joins them. The tests
 * then move, hide or destroy the characters, step the frames, and look at the made objects. The
 * three parts live and end together, under the number that the play returns.
 */
#include "act/effects/act_visual_fx_laser.h"

#include "act/effects/effects_test.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using test::IsNear;
using Location = ACTVFXLocationType;

// Each kind of effect has its own template: 1 is the line, 2 and 3 are its ends.
struct Lasers : EffectsTest {
  Lasers() {
    for (int id = 1; id <= 3; ++id) {
      const std::string path = std::to_string(id);
      MakeRecord(id).Perfabs_H_Name = path;
      loader.templates[path] = SceneObject::CreateTemplate(path);
    }
    data.LaserList.resize(1);
    data.LaserList[0].VisualFXID = 1;
    data.LaserList[0].startFXID = 2;
    data.LaserList[0].endFXID = 3;
    // The start is an offset whose meaning depends on the type of the location. The end is an
    // offset from the target, here one up.
    data.startPositionReal = {1, 0, 2};
    data.endPositionReal = {0, 1, 0};
    // With -1 the laser has no time limit, so it ends just by a stop or with one of its
    // characters.
    data.Duration = -1;
  }

  // The first object of that name is returned, and there is no check for a missing one. Call it
  // only for an effect that has been made.
  const SceneObject& Made(int id) const {
    return *std::ranges::find(loader.made, std::to_string(id) + "(Clone)",
                              [](const Ref<SceneObject>& object) { return object->GetName(); })
                ->Get();
  }

  ACTEventLaserVisualFX data;
  const Ref<ACTActor> caster = MakeHero();
  const Ref<ACTActor> target = MakeActor("target", {10, 0, -15});
};

// The caster doubles the offset {1, 0, 2} and turns it a quarter round to {4, 0, -2}, so from {10,
// 0, 5} the local start is {14, 0, 3}. The WORLD types fix the start when the laser begins, and
// the others follow the caster. A slot that doesn't exist, such as "tail", falls back to the local
// start.
TEST_F(Lasers, BeginWhereTheTypeOfTheLocationTells) {
  const struct {
    Location type;
    Vector3 start, startAfterMove;  // of the caster, by 10 along x
    std::string_view slot = "hand";
  } cases[] = {
      {Location::SELF_LOCAL, {14, 0, 3}, {24, 0, 3}},
      {Location::SELF_SLOT, {10, 2, 1}, {20, 2, 1}},
      {Location::SELF_LOCAL_SLOT, {16, 2, 3}, {26, 2, 3}},
      {Location::SELF_WORLD, {14, 0, 3}, {14, 0, 3}},
      {Location::SLOT_WORLD, {10, 2, 1}, {10, 2, 1}},
      {Location::CUSTOM_WORLD, {1, 0, 2}, {1, 0, 2}},
      {Location::BEHIT_WORLD, {0, 0, 0}, {0, 0, 0}},
      {Location::SELF_SLOT, {14, 0, 3}, {24, 0, 3}, "tail"},
      {Location::SELF_LOCAL_SLOT, {14, 0, 3}, {24, 0, 3}, "tail"},
  };
  for (const auto& [type, start, startAfterMove, slot] : cases) {
    SCOPED_TRACE(int(type));
    // The row before has left the caster at x = 20, so it must go back first.
    caster->GetTransform().SetPosition({10, 0, 5});
    data.LocationType = type;
    data.startSlotName = slot;
    const uint32_t guid = Manager().PlayACTLaser(data, caster, target, {});
    const Ref<LineRenderer> line = Made(1).Get<LineRenderer>();
    ASSERT_TRUE(line);
    // The ends are right before the first step, so the laser isn't seen at a wrong place for a
    // frame.
    EXPECT_THAT(line->start, IsNear(start));
    EXPECT_THAT(line->end, IsNear({10, 1, -15}));
    EXPECT_THAT(Made(2).GetTransform().GetPosition(), IsNear(start));
    EXPECT_THAT(Made(3).GetTransform().GetPosition(), IsNear({10, 1, -15}));
    Step();
    caster->GetTransform().SetPosition({20, 0, 5});
    Step();
    EXPECT_THAT(line->start, IsNear(startAfterMove));
    Manager().StopVisualFX(guid);
    EXPECT_FALSE(Made(1).IsActive() || Made(2).IsActive() || Made(3).IsActive());
  }
}

// The effects at the ends stay upright, whatever their heights, and are there even if the line is missing.
TEST_F(Lasers, HaveEndsThatFaceEachOther) {
  loader.templates.erase("1");
  data.startPositionReal = {};
  data.endPositionReal = {0, 7, 0};
  Manager().PlayACTLaser(data, caster, target, {});
  // The target keeps its x, so the ends face each other exactly along z. The height of 7 must not
  // show up in the directions.
  target->GetTransform().SetPosition({10, 0, -20});
  Step(2);
  EXPECT_THAT(Made(3).GetTransform().GetPosition(), IsNear({10, 7, -20}));
  EXPECT_THAT(Made(2).GetTransform().GetForward(), IsNear({0, 0, -1}));
  EXPECT_THAT(Made(3).GetTransform().GetForward(), IsNear({0, 0, 1}));
}

TEST_F(Lasers, EndWithEitherCharacter) {
  for (const bool isPooled : {false, true}) {
    for (const bool isCaster : {false, true}) {
      const Ref<ACTActor> leaver = MakeActor("leaver", {0, 0, 0});
      EXPECT_GT(Manager().PlayACTLaser(data, isCaster ? leaver : caster, isCaster ? target : leaver, {}), 0);
      Step();
      EXPECT_EQ(Manager().CountLive(), 3);
      // A character that goes back to a pool is merely inactive, while the other way destroys it.
      // Both have to end the laser, whichever end the character holds.
      if (isPooled) {
        leaver->GetOwner().SetActive(false);
      } else {
        DestroyNow(Ref(leaver->GetOwner()));
      }
      // The effects at the ends must go with the line, so the count drops from 3 to 0.
      Step(2);
      EXPECT_EQ(Manager().CountLive(), 0);
    }
  }
  EXPECT_EQ(Manager().PlayACTLaser(data, caster, nullptr, {}), 0);
  EXPECT_EQ(Manager().CountLive(), 0);
}

// The effects at the ends have the number 0, with which nobody can stop them.
TEST_F(Lasers, LeaveTheirRecordsAsTheyAre) {
  MakeRecord(1, Location::SELF_LOCAL);
  Manager().PlayACTLaser(data, caster, target, {});
  Manager().StopVisualFX(0);
  EXPECT_EQ(Manager().CountLive(), 3);
  // A laser places its parts itself. Had it written that into the shared record, this play would
  // no longer hang on the caster.
  const uint32_t guid = Manager().PlayACTVisualFX(1, caster);
  EXPECT_EQ(loader.made.back()->GetParent(), Ref(caster->GetOwner()));
  Manager().StopVisualFX(guid);

  // With no record for the line, nothing is played and the result is 0. Both the lookup and the
  // manager log it.
  data.LaserList[0].VisualFXID = 9;
  EXPECT_EQ(Manager().PlayACTLaser(data, caster, target, {}), 0);
  EXPECT_THAT(TakeLog(), test::Lines("VisualFXid =9",
                                     "[ACTVisualFXManager:PlayACTLaser]=>4____data == null "
                                     ",visualFXID:  9"));
}
}  // namespace
}  // namespace act
