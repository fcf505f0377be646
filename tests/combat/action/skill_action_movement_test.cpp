/*
 * Checks where an action's row sends its caster and those it strikes, comparing end points in
 * metres while the rows count in centimetres. Two of the tests write a row, begin the action as
 * the player and let frames pass until the move manager has left its movement mode. The test
 * between them builds a plan directly and reads its target position without moving anybody. The
 * cases of a test share the creatures and the row, so whatever a former case has moved or switched
 * is put back before the next action begins.
 */
#include "combat/action/skill_action_movement.h"

#include "act/actor/act_actor.h"
#include "combat/action/actions_test.h"
#include "combat/move/move_manager.h"
#include "engine/core/constants/physics_layer_define.h"
#include "platform/scene/cube.h"
#include "platform/scene/transform.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using test::IsNear;

class ActionMovements : public ActionsTest {
 protected:
  // Where a movement leads that has begun.
  static Vector3 Finish(const Ref<EntityCreature>& creature) {
    const MoveManager& moves = *creature->moveManager;
    // The limit of 99 frames keeps a movement that never ends from hanging the test. A creature
    // that isn't moving yet is returned where it stands, so the movement must have begun before
    // this is called.
    for (int frames = 0; frames < 99 && moves.accordingMode() == AccordingMode::AccordingMovement; ++frames)
      Step();
    return creature->actor->GetPosition();
  }
};

TEST_F(ActionMovements, SendTheirCaster) {
  const struct {
    const char* what;
    MovementType type;
    // The second value leads ahead, the third to the right, and the sixth limits the way, whatever
    // its sign. With the wolf at 5 m, -150 ends at 5 - 1.5 = 3.5 m, but a limit of 200 stops the
    // player at 2 m. Eight more values form a second set.
    std::string_view values;
    // Slowing ends add up frame by frame: 1 + 0.8 + 0.6 + 0.4 = 2.8 m for -2000, and 1 + 0.5 +
    // 0.25 + 0.125 = 1.875 m for -100500, which halves the speed from frame to frame.
    Vector3 end;
    bool hasTarget = true;
  } cases[] = {
      {"from where he is", MovementType::AccordingSelf, "1,300,100,0,0,800,1200,0", {1, 0, 3}},
      {"in front of his target",
       MovementType::AccordingTarget,
       "1,-150,0,0,0,800,1200,0,1,0,0,0,0,0,0,0",
       {0, 0, 3.5f}},
      {"no farther than that", MovementType::AccordingTarget, "1,-150,0,0,0,200,1200,0", {0, 0, 2}},
      {"nor with a minus", MovementType::AccordingTarget, "1,-150,0,0,0,-200,1200,0", {0, 0, 2}},
      {"nowhere without a target", MovementType::AccordingTarget, "1,0,0,0,0,800,1200,0", {}, false},
      {"to his target, since he has one",
       MovementType::AccordingAuto,
       "1,-100,0,0,0,800,1200,0,1,100,0,0,0,800,1200,0",
       {0, 0, 4}},
      {"by the second set, since he has none",
       MovementType::AccordingAuto,
       "1,0,0,0,0,800,1200,0,1,100,0,0,0,800,1200,0",
       {0, 0, 1},
       false},
      {"slower and slower", MovementType::AccordingSelf, "1,900,0,0,0,900,1000,-2000", {0, 0, 2.8f}},
      {"slower by a part", MovementType::AccordingSelf, "1,900,0,0,0,900,1000,-100500", {0, 0, 1.875f}},
      {"nowhere", MovementType::AccordingJudgePoint, "1,300,0,0,0,800,1200,0", {}},
      {"nowhere", MovementType::AccordingJudgeTarget, "1,300,0,0,0,800,1200,0", {}},
      {"nowhere, which is logged", MovementType::AccordingSelf, "1,300,0,0,0,800,1200", {}},
  };
  wolf->actor->actorState->SetOnAir(true);  // which doesn't matter here
  for (const auto& [what, type, values, end, hasTarget] : cases) {
    DefineAction(1, fmt::format("<self_mov_type>{}</self_mov_type><self_mov_arg>{}</self_mov_arg>",
                                static_cast<int>(type), values));
    Put(player, {});
    // A movement that begins clears this flag. It is set anew for each case, so that it can also
    // tell a player who never set out from one who did.
    player->checkCrashWall = true;
    Begin(player, 1, hasTarget ? wolf : nullptr);
    // The action needs a frame to start the movement. Without it Finish could find the player at
    // rest and return his starting point.
    Step();
    EXPECT_THAT(Finish(player), IsNear(end, 0.01f)) << what;
    EXPECT_EQ(player->checkCrashWall, end == Vector3()) << what;
  }
  // A single line is expected: the row with seven values is reported, while the kinds that don't
  // move a caster stay silent.
  EXPECT_THAT(TakeProblems(), test::Lines("Movement Error: in skillAction:1:"));
}

// The player hovers 3 m high, 2 m above a ledge, and his target 3 m higher.
TEST_F(ActionMovements, LeadAsHighAsTheirRowSays) {
  Put(player, {0, 3, 0});
  const Ref<SceneObject> ledge = CreateCube("ledge");
  ledge->SetLayer(Layers::NumberOf(PhysicsLayerDefine::Instance().Terrain));
  ledge->GetTransform().SetPosition({0, 0.5f, 0});
  Matrix target;
  target.columns[3] = {0, 6, 4, 1};
  // All go 5 m past the target at z = 4. Axis 1 keeps the target's height, 2 the caster's, and 3
  // takes the ground below, the ledge's top at 1 m. Axis 4 follows the slope from caster to
  // target: 3 up and 4 ahead make 5 m, so it ends at 6 + 3 and 4 + 4.
  const std::pair<float, Vector3> cases[] = {{1, {0, 6, 9}}, {2, {0, 3, 9}}, {3, {0, 1, 9}}, {4, {0, 9, 8}}};
  for (const auto& [axis, end] : cases) {
    const std::vector<float> values = {axis, 500, 0, 0, 0, 0, 0, 0};
    const MovementPlan plan{.type = MovementType::AccordingTarget,
                            .values = values,
                            .caster = *player,
                            .source = player->GetTransform()->GetLocalToWorld(),
                            .target = target};
    EXPECT_THAT(plan.Make()->targetPosition, IsNear(end, 0.001f)) << axis;
  }
}

// The wolf, 5 m ahead of the player. 5 m to its right stands the target of the action, a friend of his.
TEST_F(ActionMovements, SendWhomTheyStrike) {
  constexpr Vector3 North{0, 0, 1}, South{0, 0, -1}, East{1, 0, 0}, West{-1, 0, 0};
  const Ref<EntityCreature> target = Meet({5, 0, 5});
  target->clientCamp = 1;
  const struct {
    const char* what;
    MovementType type;
    std::string_view values;
    // Whoever is moved looks against its way: pulled south, the wolf faces north. If it stays
    // where it is, it turns to the caster.
    Vector3 end, face;
    bool checksWalls = false;
  } cases[] = {
      {"to the caster", MovementType::AccordingSelf, "1,200,0,0,9000,800,1200,0", {0, 0, 2}, North},
      {"away from him", MovementType::AccordingTarget, "1,300,0,0,9000,500,1200,0", {0, 0, 8}, South, true},
      {"no farther than that",
       MovementType::AccordingTarget,
       "1,300,0,0,0,200,1200,0",
       {0, 0, 7},
       South,
       true},
      {"to where it was struck", MovementType::AccordingJudgePoint, "1,0,0,0,0,800,1200,0", {5, 0, 5}, West},
      {"away from there", MovementType::AccordingJudgeTarget, "1,300,0,0,0,800,1200,0", {-3, 0, 5}, East},
      {"nowhere, but it turns", MovementType::AccordingAuto, "1,300,0,0,0,800,1200,0", {0, 0, 5}, South},
      {"nowhere, but it turns", MovementType::None, "", {0, 0, 5}, South},
  };
  // The last number of the entry asks for the movement. The wolf gets its place, an odd facing and
  // its hit points back before the blow, so no case profits from the one before.
  const auto strike = [&](MovementType type, std::string_view values, std::string_view entry) {
    DefineBlow(1, fmt::format("<origin_type>1</origin_type><target_mov_type>{}</target_mov_type>"
                              "<target_mov_arg>{}</target_mov_arg><target_mov_pre_buff>1:{}"
                              "</target_mov_pre_buff>",
                              static_cast<int>(type), values, entry));
    Put(wolf, {0, 0, 5});
    wolf->SetFace({0, 20, 0});
    wolf->checkCrashWall = false;
    wolf->SetCurHp(1000);
    Begin(player, 1, target);
    return Finish(wolf);
  };
  Define(1, "");
  for (const auto& [what, type, values, end, face, checksWalls] : cases) {
    EXPECT_THAT(strike(type, values, "10000,100,1"), IsNear(end, 0.01f)) << what;
    EXPECT_THAT(wolf->actor->GetForward(), IsNear(face, 0.01f)) << what;
    EXPECT_EQ(wolf->checkCrashWall, checksWalls) << what;
    Step(1);
  }
  EXPECT_THAT(strike(MovementType::AccordingTarget, "1,300,0,0,0,500,1200,0", "10000,100"), IsNear({0, 0, 5}))
      << "the buff's entry doesn't ask for it";
  Step(1);
  EXPECT_THAT(strike(MovementType::AccordingTarget, "1,300,0,0,0,500,1200,0", "10000,-2,1"),
              IsNear({0, 0, 5}))
      << "it doesn't get the buff";
  // The state of the action's main target picks the set, not that of the wolf. The first set is
  // all but empty and would leave the wolf at 5 m; the second adds 1 m.
  target->actor->actorState->SetOnAir(true);
  EXPECT_THAT(strike(MovementType::AccordingTarget, "1,0,0,0,0,0,0,0,1,100,0,0,0,500,1200,0", "10000,100,1"),
              IsNear({0, 0, 6}, 0.01f))
      << "the second set, while the target is in the air";
}
}  // namespace
}  // namespace combat
