#include "combat/move/move_manager.h"

#include <fmt/format.h>

#include "combat/move/movers_test.h"
#include "engine/core/constants/battle_attri_config.h"
#include "support/allocations.h"
#include "support/near.h"
#include "view/input/stick_states.h"

namespace combat {
namespace {
using namespace platform;
using Mode = AccordingMode;
using MoveEnd = MoveManager::MoveEnd;
using testing::ElementsAre, testing::IsEmpty;

constexpr Vector3 FarAway{2, 0, 50};

class Moves : public MoversTest {
 protected:
  MoveEnd Note(std::string_view what) {
    return MoveEnd::Unowned(
        [this, what = std::string(what)](const Ref<EntityCreature>&) { ends.push_back(what); });
  }
  std::vector<std::string> TakeEnds() { return std::exchange(ends, {}); }

 private:
  std::vector<std::string> ends;
};

TEST_F(Moves, TellTheirEndIfItIsAWayThatEnds) {
  const struct {
    const char* name;
    std::function<void(MoveManager&, const MoveEnd&)> begin;
    Mode mode;
    bool tells;
  } cases[] = {
      {"line", [](auto& moves, auto& end) { moves.MoveByLine(FarAway, 2, end); }, Mode::AccordingLine, true},
      {"free line", [](auto& moves, auto& end) { moves.Move(FarAway, 2, end); }, Mode::AccordingLine, true},
      {"jump", [](auto& moves, auto& end) { moves.MoveByJump(FarAway, 2, 5, "jump", end); },
       Mode::AccordingJump, true},
      {"flight", [](auto& moves, auto& end) { moves.MoveByPathFly(2, {FarAway}, end); },
       Mode::AccordingPathFly, true},
      {"direction",
       [](auto& moves, auto& end) {
         moves.MoveByDirection(0, 2);
         moves.MoveEndCallBack.Add(end);
       },
       Mode::AccordingDirection, false},
  };
  const Ref<EntityCreature> wolf = Come();
  MoveManager& moves = *wolf->moveManager;
  for (const auto& [name, begin, mode, tells] : cases) {
    for (const bool runsCallback : {true, false}) {
      begin(moves, Note(name));
      EXPECT_EQ(moves.accordingMode(), mode) << name;
      moves.Stop(runsCallback);
      EXPECT_EQ(TakeEnds().size(), tells && runsCallback) << name;
      EXPECT_EQ(moves.accordingMode(), Mode::AccordingEntity) << name;
      moves.Stop();
      EXPECT_THAT(TakeEnds(), IsEmpty()) << name << " is over";
    }
  }
}

TEST_F(Moves, LetOthersHearOfTheirEnd) {
  MoveManager& moves = *Come()->moveManager;
  moves.MoveByLine(FarAway, 2);
  moves.MoveEndCallBack.Add(Note("who asked for the move before"));
  moves.MoveByLine(FarAway, 2, Note("first"));
  moves.MoveEndCallBack.Add(Note("other"));
  moves.Stop();
  moves.Stop();
  EXPECT_THAT(TakeEnds(), ElementsAre("first", "other"));
}

TEST_F(Moves, TakeTheLastWishThatCanBeMet) {
  const Ref<EntityCreature> wolf = Come();
  MoveManager& moves = *wolf->moveManager;
  moves.MoveByLine(FarAway, 2, Note("first"));
  moves.MoveByLine({2, 0, 1}, 2, Note("second"));
  moves.MoveByLine(FarAway, 0, Note("without speed"));
  moves.MoveToDirection(FarAway, 0);
  EXPECT_TRUE(moves.isAutoMoving());
  EXPECT_THAT(moves.GetPath(), ElementsAre(2, 0, 2, 1));
  Step(0.1, 20);
  EXPECT_THAT(TakeEnds(), ElementsAre("second"));
  EXPECT_FALSE(moves.isAutoMoving());
  EXPECT_THAT(moves.GetPath(), IsEmpty());
  EXPECT_THAT(wolf->position, test::IsNear({2, 0, 1}));
}

TEST_F(Moves, EndWithWhatTheirListenerHasBegun) {
  const Ref<EntityCreature> wolf = Come();
  MoveManager& moves = *wolf->moveManager;
  const auto goOn = [&](const Ref<EntityCreature>&) {
    moves.MoveByLine(FarAway, 2, Note("within"));
    throw Error("on purpose");
  };
  moves.MoveByLine(FarAway, 2, MoveEnd::Unowned(goOn));
  moves.Stop();
  EXPECT_THAT(TakeProblems(), test::Lines("on purpose"));
  EXPECT_EQ(moves.accordingMode(), Mode::AccordingEntity);
  moves.Stop();
  EXPECT_THAT(TakeEnds(), IsEmpty());
}

// A creature from a pool lives on, and its manager may serve the next one by the time the listener returns.
TEST_F(Moves, LeaveAloneWhoeverComesMeanwhile) {
  for (const uint32_t tag : {0, 7}) {
    for (const bool arrives : {true, false}) {
      const Ref<EntityCreature> wolf = Come(tag);
      const Ref<MoveManager> moves = wolf->moveManager;
      Ref<EntityCreature> next;
      const auto replace = [&](const Ref<EntityCreature>& creature) {
        Leave(creature);
        next = Arrive("Monster", {}, tag);
        next->moveManager->SetAccordingMode(Mode::AccordingTouch);
      };
      moves->MoveByLine({2, 0, 0.1f}, 2, MoveEnd::Unowned(replace));
      arrives ? StepMoves(0.1f) : moves->Stop();
      ASSERT_TRUE(next);
      EXPECT_EQ(next->moveManager, moves);
      EXPECT_EQ(moves->accordingMode(), Mode::AccordingTouch) << tag << arrives;
      Leave(next);
    }
  }
}

TEST_F(Moves, BeginLeapsAndBlowsAtOnce) {
  const Ref<EntityCreature> wolf = Come();
  wolf->moveManager->Jump(500);
  EXPECT_EQ(SpeedOf(*wolf), (Vector3{0, 5, 0}));
  EXPECT_EQ(wolf->moveManager->accordingMode(), Mode::AccordingEntity);
  wolf->moveManager->MoveByMovement(FarAway, 2);
  EXPECT_THAT(SpeedOf(*wolf), test::IsNear({0, 0, 2}));
}

TEST_F(Moves, EnterAModeOnce) {
  const Ref<EntityCreature> wolf = Come();
  wolf->moveManager->SetAccordingMode(Mode::AccordingTouch);
  EXPECT_TRUE(std::exchange(wolf->isMovingByTouch, false));
  wolf->moveManager->SetAccordingMode(Mode::AccordingTouch);
  EXPECT_FALSE(wolf->isMovingByTouch);
}

TEST_F(Moves, RestWhileNobodyMayControlThem) {
  const Ref<EntityCreature> wolf = Come();
  wolf->moveManager->MoveByLine({2, 0, 1}, 2, Note("there"));
  wolf->banBeControlled = true;
  Step(0.1, 20);
  EXPECT_EQ(wolf->moveManager->accordingMode(), Mode::AccordingLine);
  wolf->banBeControlled = false;
  Step(0.1, 20);
  EXPECT_THAT(TakeEnds(), ElementsAre("there"));
}

TEST_F(Moves, AreAsFastAsTheirCreature) {
  const Ref<EntityCreature> wolf = Come();
  MoveManager& moves = *wolf->moveManager;
  const struct {
    const char* event;
    std::function<void()> happens;
    float inServerMode, inClientMode;
  } cases[] = {
      {"it comes", [] {}, 5, 5},
      {"a factor", [&] { moves.AddSpeedMlp(0.5f); }, 5, 2.5f},
      {"the same once more", [&] { moves.AddSpeedMlp(0.5f); }, 5, 1.25f},
      {"the server sets it", [&] { Set(wolf, "speed", 800.0f); }, 8, 2},
      {"one factor ends", [&] { moves.RemoveSpeedMlp(0.5f); }, 8, 4},
      {"one that isn't there", [&] { moves.RemoveSpeedMlp(3); }, 8, 4},
      {"all end", [&] { moves.ClearSpeedMlp(); }, 8, 4},
      {"they count", [&] { moves.RemoveSpeedMlp(3); }, 8, 8},
      {"it mounts", [&] { wolf->SetRide(Horse, 1); }, 8, 9},
      {"it dismounts", [&] { wolf->SetRide(0, 1); }, 8, 8},
  };
  for (const auto& [event, happens, inServerMode, inClientMode] : cases) {
    happens();
    for (const bool serverDecides : {true, false}) {
      EntityPlayer::Shared().battleServerMode = serverDecides;
      EXPECT_EQ(moves.curMoveSpeed(), serverDecides ? inServerMode : inClientMode) << event;
    }
  }
}

TEST_F(Moves, FollowTheSpeedIfTheyAreToldTo) {
  const Ref<EntityCreature> wolf = Come();
  const struct {
    float speed, before, after;  // the server doubles that of the wolf
  } cases[] = {{3, 3, 3}, {MoveManager::OwnSpeed, 5, 5}, {MoveManager::PresentSpeed, 5, 10}};
  for (const auto& [speed, before, after] : cases) {
    Set(wolf, "speed", 500.0f);
    wolf->moveManager->Move(FarAway, speed);
    StepMoves(0.01f);
    EXPECT_THAT(SpeedOf(*wolf), test::IsNear({0, 0, before})) << speed;
    Set(wolf, "speed", 1000.0f);
    StepMoves(0.01f);
    EXPECT_THAT(SpeedOf(*wolf), test::IsNear({0, 0, after})) << speed;
  }
}

TEST_F(Moves, ShowTheRateOfTheirSpeedInTenths) {
  const Ref<EntityCreature> wolf = Come();
  const struct {
    float more, less, rate, shown;
  } cases[] = {{0, 0, 1, 1},       {0.25f, 0, 1.2f, 1.2f}, {0.75f, 0, 1.8f, 1.6f},
               {1.5f, 0, 2, 1.6f}, {0, 1, 0.5f, 0.5f},     {-0.8f, 0, 0.2f, 0.3f}};
  const auto set = [&](float more, float less) {
    wolf->SetBattleAttribute(battle_attri_config::ATTRI_ID_MOVE_SPEED_REDUCE_RATE, less);
    wolf->SetBattleAttribute(battle_attri_config::ATTRI_ID_MOVE_SPEED_RATE, more);
  };
  for (const auto& [more, less, rate, shown] : cases) {
    set(more, less);
    EXPECT_FLOAT_EQ(wolf->moveManager->speedRate, rate) << more << ' ' << less;
    EXPECT_FLOAT_EQ(wolf->actor->animationController->GetReadySpeed(), shown) << more << ' ' << less;
  }
  set(-1, 0);
  EXPECT_THAT(TakeProblems(), test::Lines("移动速度比例<= 0"));
  EXPECT_FLOAT_EQ(wolf->moveManager->speedRate, 0.1f);

  wolf->SetRide(Horse, 1);
  Finish();
  ASSERT_TRUE(wolf->IsRidingValid());
  for (const Ref<ACTActor>& model : {wolf->actor, wolf->controlActor()})
    EXPECT_FLOAT_EQ(model->animationController->GetReadySpeed(), 1.6f)
        << "the speed of the mount, as far as it goes";
}

const std::pair<const char*, void (*)(MoveManager&)> AllMoves[] = {
    {"follow", [](MoveManager& moves) { moves.SetAccordingMode(Mode::AccordingEntity); }},
    {"lead", [](MoveManager& moves) { moves.SetAccordingMode(Mode::AccordingActor); }},
    {"stick", [](MoveManager& moves) { moves.SetAccordingMode(Mode::AccordingStick); }},
    {"wheel", [](MoveManager& moves) { moves.SetAccordingMode(Mode::AccordingSteeringWheel); }},
    {"fly", [](MoveManager& moves) { moves.SetAccordingMode(Mode::AccordingFly); }},
    {"glide", [](MoveManager& moves) { moves.SetAccordingMode(Mode::AccordingGlide); }},
    {"line", [](MoveManager& moves) { moves.MoveByLine(FarAway, 2); }},
    {"jump", [](MoveManager& moves) { moves.MoveByJump(FarAway, 2, 5, "jump"); }},
    {"flight", [](MoveManager& moves) { moves.MoveByPathFly(2, {FarAway}); }},
    {"direction", [](MoveManager& moves) { moves.MoveByDirection(0, 2); }},
    {"to a direction", [](MoveManager& moves) { moves.MoveToDirection(FarAway, 2); }},
    {"dash", [](MoveManager& moves) { moves.MoveByMovement(FarAway, 2); }},
    {"skill", [](MoveManager& moves) { moves.MoveBySkill(5); }},
};

// All that one can ask a manager that serves a creature.
std::string Describe(MoveManager& moves) {
  return fmt::format("mode {} and {}, speed {} with [{}], rate {}, cuts {}, waits {}, path [{}]",
                     int(moves.accordingMode()), int(moves.defaultAccordingMode), moves.curMoveSpeed(),
                     fmt::join(moves.speedMlps(), ","), moves.speedRate, moves.canStopActionByMove,
                     moves.MoveEndCallBack.Count(), fmt::join(moves.GetPath(), ","));
}

TEST_F(Moves, WaitForAModelOnlyWhereItGoesByItself) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  MoveManager& moves = *wolf->moveManager;
  moves.defaultAccordingMode = Mode::AccordingStick;
  for (const auto& [name, begin] : AllMoves) {
    moves.Stop();
    begin(moves);
    const Mode begun = moves.accordingMode();
    const bool waits = begun == Mode::AccordingEntity || begun == Mode::AccordingActor;
    StepMoves(0.1f);
    EXPECT_EQ(moves.accordingMode(), waits ? begun : Mode::AccordingStick) << name;
  }
}

TEST_F(Moves, BeginAsNewWithTheNextCreature) {
  EntityPlayer::Shared().battleServerMode = false;
  const Ref<MoveManager> moves = Come()->moveManager;
  const std::string asNew = Describe(*moves);
  for (const auto& [name, begin] : AllMoves) {
    const Ref<EntityCreature> wolf = moves->owner;
    wolf->SetBattleAttribute(battle_attri_config::ATTRI_ID_MOVE_SPEED_RATE, 1);
    moves->AddSpeedMlp(2);
    begin(*moves);
    StepMoves(0.01f);
    moves->MoveEndCallBack.Add(Note(name));
    moves->canStopActionByMove = true;
    moves->defaultAccordingMode = Mode::AccordingStick;
    Leave(wolf);
    EXPECT_EQ(Come()->moveManager, moves);
    EXPECT_EQ(Describe(*moves), asNew) << "after " << name;
  }
  EXPECT_THAT(TakeEnds(), IsEmpty());
}

TEST_F(Moves, HeedNoCreatureThatHasLeft) {
  const Ref<EntityCreature> wolf = Come(7);
  Leave(wolf);
  wolf->SetBattleAttribute(battle_attri_config::ATTRI_ID_MOVE_SPEED_RATE, 1);
  EXPECT_EQ(wolf->moveManager->speedRate, 1);
}

TEST_F(Moves, StepWithoutAllocations) {
  const Ref<EntityCreature> wolf = Come();
  ControlStickState::Instance() = {{.direction = {1, 0}, .strength = 1}};
  wolf->position = {2, 0, 9};
  for (const auto& [name, begin] : AllMoves) {
    begin(*wolf->moveManager);
    StepMoves(0.01f);
    EXPECT_EQ(test::CountAllocations([] { StepMoves(0.01f); }), 0) << name;
  }
}
}  // namespace
}  // namespace combat
