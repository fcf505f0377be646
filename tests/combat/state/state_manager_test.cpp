#include "combat/state/state_manager.h"

#include <cmath>

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "world/entity/creatures_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class States : public world::CreaturesTest {
 protected:
  // What the wolf may not do, by the numbers of `CharacterAction`.
  std::vector<int> Forbidden() const {
    std::vector<int> forbidden;
    for (int action = 0; action < static_cast<int>(ACTION_IDX_LEN); ++action)
      if (!states().CanDO(static_cast<CharacterAction>(action))) forbidden.push_back(action);
    return forbidden;
  }
  StateManager& states() const { return *wolf->stateManager; }

  const Ref<EntityCreature> wolf = Arrive("Monster");
};

TEST_F(States, ForbidWhatTheirRowsSay) {
  const struct {
    int state;
    bool isOn;
    std::vector<int> forbidden;
  } changes[] = {
      {1, true, {0, 2, 4, 7}},    {2, true, {0, 1, 2, 4, 7}},
      {5, true, {0, 1, 2, 4, 7}},  // without a row
      {1, false, {0, 1}},         {CreatureStateId::Ghost, true, {0, 1, 2, 3, 8, 12}},
      {2, false, {2, 3, 8, 12}},  {CreatureStateId::Ghost, false, {}},
  };
  for (const auto& [state, isOn, forbidden] : changes) {
    states().SetState(state, isOn);
    EXPECT_EQ(Forbidden(), forbidden) << state << (isOn ? " begins" : " ends");
    EXPECT_EQ(wolf->collidable(), states().CanDO(CharacterAction::COLLIDE_ABLE));
  }
  EXPECT_TRUE(states().InState(5));
}

TEST_F(States, EndWhenNobodyWantsThemAnyMore) {
  for (const int value : {1, 1, -1}) {
    states().AccumulateState(2, value);
    EXPECT_TRUE(states().InState(2));
  }
  for (const int value : {-1, -1}) {
    states().AccumulateState(2, value);
    EXPECT_FALSE(states().InState(2));
  }
  states().AccumulateState(2, 1);
  EXPECT_TRUE(states().InState(2)) << "one too many has left no debt";
}

TEST_F(States, OfTheServerTakeThePlaceOfAll) {
  states().AccumulateState(2, 1);
  Set(wolf, "state_cell", 1u << 1 | 1u << 31);
  EXPECT_EQ(states().currentState(), 1u << 1 | 1u << 31);
  EXPECT_THAT(Forbidden(), ElementsAre(0, 2, 4, 7));
  states().AccumulateState(2, 1);
  states().AccumulateState(2, -1);
  EXPECT_TRUE(states().InState(2)) << "the first who wanted it still does";

  const Ref<EntityCreature> own = Make("Monster");
  Set(own, "state_cell", 2u);
  EXPECT_EQ(own->stateManager->currentState(), 0u) << "the client's own have none";
}

TEST_F(States, BeginOneAfterTheOther) {
  wolf->moveManager->SetAccordingMode(AccordingMode::AccordingLine);
  int deaths = 0;
  wolf->OnDeathEvent.Add(Action<>::Unowned([&] {
    ++deaths;
    EXPECT_EQ(wolf->moveManager->accordingMode(), AccordingMode::AccordingEntity) << "it has stopped";
    EXPECT_FALSE(states().InState(CreatureStateId::Ghost)) << "that comes later";
    EXPECT_TRUE(wolf->CanMove()) << "and so do the permissions";
  }));
  Set(wolf, "state_cell", 1u | 1u << CreatureStateId::Ghost);
  EXPECT_EQ(deaths, 1);
  EXPECT_FALSE(wolf->CanMove());
}

TEST_F(States, KeepTheModelTilted) {
  const auto tilt = [&] {
    wolf->actor->GetBody().SetLocalEulerAngles({30, 0, 0});
    Step(FrameSeconds, 30);
    return std::round(wolf->actor->GetBody().GetLocalEulerAngles().x);
  };
  states().SetState(CreatureStateId::NotFaceDefault, true);
  Dress(wolf, Wolf);
  EXPECT_EQ(tilt(), 30) << "the state was there before the model";
  for (const bool isOn : {false, true}) {
    states().SetState(CreatureStateId::NotFaceDefault, isOn);
    EXPECT_EQ(tilt(), isOn ? 30 : 0);
  }
}

TEST_F(States, FollowTheHitPoints) {
  Dress(wolf, Wolf);
  TakeCalls();
  const struct {
    int64_t hp;
    std::vector<std::string> calls;
  } changes[] = {{100, {}}, {0, {"OnDeath()"}}, {-5, {}}, {0, {}}, {5, {"OnRelive()"}}, {6, {}}};
  for (const auto& [hp, calls] : changes) {
    Set(wolf, "cur_hp", hp);
    EXPECT_EQ(TakeCalls(), calls) << hp;
    EXPECT_EQ(wolf->isAlive(), hp > 0);
  }
}

// Its model may still be on its way.
TEST_F(States, ReviveTheDeadWithoutAModel) {
  TakeCalls();
  for (const bool isDead : {true, false}) states().SetState(CreatureStateId::Death, isDead);
  EXPECT_THAT(TakeCalls(), ElementsAre("OnDeath()", "OnRelive()"));
  EXPECT_TRUE(wolf->isAlive());
}

TEST_F(States, EndWithTheCreature) {
  Run("function hooks.OnDeath(it) LuaFacade.DestroyEntity(it.id) end");
  const Ref<StateManager> manager = wolf->stateManager;
  Set(wolf, "state_cell", 7u);
  const Ref<EntityCreature> next = Arrive("Monster");
  EXPECT_EQ(next->stateManager, manager);
  EXPECT_EQ(manager->currentState(), 0u);
}

TEST_F(States, AllCountAlthoughAScriptFails) {
  Run("function hooks.OnDeath() error('on purpose') end");
  Set(wolf, "state_cell", uint32_t{1 | 2 | 4});
  EXPECT_THAT(TakeProblems(), test::Lines("on purpose"));
  EXPECT_EQ(states().currentState(), 7u);
  EXPECT_FALSE(wolf->CanMove() || wolf->CanTurn());
}
}  // namespace
}  // namespace combat
