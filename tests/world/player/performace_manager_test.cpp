/*
 * Checks two services of PerformaceManager. Damage numbers are queued by CreateDamageNumber and
 * handed one a frame to the display set in ShowDamageNumber while a player is in the world. The
 * handler for people looks at them every 30th frame, tells the scripts through __OnEnterDistance
 * about some who are near, and switches models on or off by distance. Both call out to code that
 * may change things meanwhile, so the cases ask for more numbers or destroy people from within.
 */
#include "world/player/performace_manager.h"

#include "act/actor/act_actor.h"
#include "combat/data/attack_type.h"
#include "graphics/quality/fps_util.h"
#include "support/allocations.h"
#include "world/player/players_test.h"

namespace world {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

PerformaceDamageData Number(int64_t amount) {
  PerformaceDamageData number{};
  number.damage = amount;
  return number;
}

class WaitingNumbers : public PlayersTest {
 protected:
  void Show() {
    using Display = decltype(PerformaceManager::ShowDamageNumber)::Callback;
    PerformaceManager::ShowDamageNumber.Set(Display::Unowned([this](const PerformaceDamageData& number) {
      // The list is emptied before it is used, so its numbers are asked for once, from inside the
      // display's own call.
      Ask(std::exchange(requests, {}));
      shown.push_back(number.damage);
    }));
  }
  static void Ask(const std::vector<int64_t>& amounts) {
    for (const int64_t amount : amounts) PerformaceManager::GetInstance().CreateDamageNumber(Number(amount));
  }
  std::vector<int64_t> TakeShown(int frames) {
    Step(FrameSeconds, frames);
    return std::exchange(shown, {});
  }

  std::vector<int64_t> requests;  // made while the next number is shown

 private:
  std::vector<int64_t> shown;
};

TEST_F(WaitingNumbers, ComeOneInEachFrameWhileThePlayerIsThere) {
  Show();
  Ask({1, 2, 3});
  EXPECT_THAT(TakeShown(5), IsEmpty());
  const Ref<EntityPlayer> player = Enter();
  EXPECT_THAT(TakeShown(0), ElementsAre(1, 2, 3));

  // The frame that shows 4 queues 5, 6 and 7. A second OnPlayerEnterWorld mustn't subscribe twice,
  // or the next frame would show 5 and 6. The frame without a display uses up 6, which leaves 7.
  requests = {5, 6, 7};
  Ask({4});
  EXPECT_THAT(TakeShown(1), ElementsAre(4));
  PerformaceManager::GetInstance().OnPlayerEnterWorld();  // once more without having left
  EXPECT_THAT(TakeShown(1), ElementsAre(5));

  PerformaceManager::ShowDamageNumber.Reset();
  Step();
  Show();
  EXPECT_THAT(TakeShown(3), ElementsAre(7)) << "one was due while there was no display";

  Ask({8, 9});
  Leave(player);
  EXPECT_THAT(TakeShown(2), IsEmpty());
}

TEST_F(WaitingNumbers, StayWhileTheyAreSwitchedOff) {
  Show();
  Enter();
  Ask({1});
  // Switching off keeps what waits already, here 1, but refuses what is asked for meanwhile, so 2
  // doesn't appear later.
  PerformaceDamageHandler::Shared().isRunning = false;
  Ask({2});
  EXPECT_THAT(TakeShown(2), IsEmpty());
  PerformaceDamageHandler::Shared().isRunning = true;
  EXPECT_THAT(TakeShown(2), ElementsAre(1));
}

TEST_F(WaitingNumbers, AllocateNothingOnceThereWereAsMany) {
  PerformaceDamageHandler numbers;
  // One burst creates 50 numbers and updates 50 times, 25 of them while creating, so it ends with
  // an empty queue and at most 25 wait at once. The first burst may allocate room for those, and
  // the next ten have to reuse it.
  const auto burst = [&] {
    for (int64_t amount = 0; amount < 50; ++amount) {
      numbers.CreateDamageNumber(Number(amount));
      if (amount % 2 == 0) numbers.Update();
    }
    for (int frame = 0; frame < 25; ++frame) numbers.Update();
  };
  burst();
  EXPECT_EQ(test::CountAllocations([&] {
              for (int i = 0; i < 10; ++i) burst();
            }),
            0u);
}

// People who had the default model, unless a case says otherwise.
class PeopleNearby : public PlayersTest {
 protected:
  static constexpr int32_t StrawDummy = EntityCreature::default_model_id;

  // The player is a member and has entered before this body runs, so the hook serves those who
  // come later.
  PeopleNearby() { Run("function hooks.OnEnterWorld(it) it.isLoadImmediately = true end"); }

  Ref<EntityCreature> Meet(int32_t model = StrawDummy, uint32_t tag = 0) {
    const Ref<EntityCreature> npc = Arrive("NPC", {}, tag);
    Dress(npc, model);
    npc->position = player->position;
    return npc;
  }

  // Passes the frames up to the next look at them, and gives how many have heard of the player.
  size_t LookAround() {
    TakeCalls();
    // The handler is updated directly, without Step, so that the rest of the world stands still.
    // Thirty updates contain one look, wherever its count of frames stands.
    for (int frame = 0; frame < 30; ++frame) PerformaceManager::GetInstance().GetNPCHandler().Update();
    const std::vector<std::string> calls = TakeCalls();
    return std::ranges::count(calls, "__OnEnterDistance()");
  }

  const Ref<EntityPlayer> player = Enter();
};

TEST_F(PeopleNearby, HearOfThePlayerAndRestFarAway) {
  enum Model { Rests, Moves, Stays };
  // People with the default model hear of him nearer than 15 m, 15 itself excluded. From 15 to 17
  // m a model keeps its state, beyond that it is switched off. Drama entities keep theirs at both
  // distances tried, but still hear.
  const struct {
    float distance;  // metres
    int32_t model;
    bool isDramaEntity;
    bool hears;
    Model then;
  } cases[] = {
      {14.9f, StrawDummy, false, true, Moves}, {14.9f, Guard, false, false, Moves},
      {14.9f, StrawDummy, true, true, Stays},  {15, StrawDummy, false, false, Stays},
      {17, StrawDummy, false, false, Stays},   {17.1f, StrawDummy, false, false, Rests},
      {17.1f, Guard, true, false, Stays},
  };
  for (const auto& [distance, model, isDramaEntity, hears, then] : cases) {
    SCOPED_TRACE(fmt::format("{} m, model {}, in a drama: {}", distance, model, isDramaEntity));
    const Ref<EntityCreature> npc = Meet(model);
    npc->isDramaEntity = isDramaEntity;
    npc->position = player->position + Vector3{0, distance, 0};
    // Both starting states are needed, since one alone can't tell Stays from Rests or Moves.
    for (const bool moved : {false, true}) {
      npc->actor->SetEnabled(moved);
      EXPECT_EQ(LookAround(), hears ? 1 : 0);
      EXPECT_EQ(npc->actor->IsEnabled(), then == Stays ? moved : then == Moves);
    }
    Leave(npc);
  }
}

TEST_F(PeopleNearby, WalkAndDieAlsoFarAway) {
  const Ref<EntityCreature> npc = Meet(Guard);
  Set(npc, "speed", uint16_t{200});
  npc->Teleport(player->position + Vector3{20, 0, 0});
  Step(FrameSeconds, 30);
  EXPECT_FALSE(npc->actor->IsEnabled());

  // The model was switched off, so it has to be woken for the walk and put to rest afterwards: its
  // position shows that it followed, IsEnabled that it rests.
  npc->position.x += 5.4f;  // it gets there just before the next look at it
  Step(FrameSeconds, 120);
  EXPECT_NEAR(npc->actor->GetPosition().x, npc->position.x, 0.5f);
  EXPECT_TRUE(npc->actor->animationController->IsInState("idle"));
  EXPECT_FALSE(npc->actor->IsEnabled());

  Set(npc, "state_cell", 1u);
  Step(FrameSeconds, 90);
  EXPECT_TRUE(npc->actor->animationController->IsInState("die"));
  EXPECT_FALSE(npc->actor->IsEnabled());
}

TEST_F(PeopleNearby, AreSeenEvery30thFrameWhileThePlayerIsThere) {
  Dress(Meet(Guard), StrawDummy);
  TakeCalls();
  Step(FrameSeconds, 60);
  EXPECT_THAT(TakeCalls(), ElementsAre("__OnEnterDistance()", "__OnEnterDistance()"));
  EXPECT_GT(FPSUtil::Shared().fps, 0) << "measured since he came";

  Leave(player);
  EXPECT_EQ(LookAround(), 0u);
  const Ref<EntityCreature> late = Arrive("NPC");
  Dress(late, StrawDummy);
  late->position = Enter()->position;
  EXPECT_EQ(LookAround(), 1u) << "nobody looks after whom he wasn't there to see";
}

// Three of them stand around the player, and the first who hears of him answers with a deed.
TEST_F(PeopleNearby, MayAnswerWithAnyDeed) {
  const struct {
    const char* deed;
    size_t heard;
    size_t problems = 0;
  } cases[] = {
      {"", 3},
      {"it:SetActor(1)", 3},
      {"LuaFacade.DestroyEntity(it.id)", 3},
      {"for _, id in ipairs(others(it)) do LuaFacade.DestroyEntity(id) end", 1},
      {"LuaFacade.DestroyEntity(others(it)[1]) it:SetActor(1) it:SetActor(2410)", 2},
      {"error('on purpose')", 3, 1},
      {"LuaFacade.DestroyEntity(5000)", 1},  // the player: this is the last case
  };
  uint32_t tag = 0;  // nobody comes from the pools
  for (const auto& [deed, heard, problems] : cases) {
    SCOPED_TRACE(deed);
    const Ref<EntityCreature> three[] = {Meet(StrawDummy, ++tag), Meet(StrawDummy, ++tag), Meet()};
    // The hook removes itself before the deed, so that just the first one answers. The doubled
    // braces are how fmt writes single ones.
    Run(fmt::format(R"(
      local ids = {{{}, {}, {}}}
      function others(it)
        local found = {{}}
        for _, id in ipairs(ids) do if id ~= it.id then found[#found + 1] = id end end
        return found
      end
      function hooks.__OnEnterDistance(it) hooks.__OnEnterDistance = nil {} end)",
                    three[0]->id, three[1]->id, three[2]->id, deed));
    // People destroyed by the deed aren't told any more: if the first destroys both others, the
    // count is 1. After an error the others are still told, so it is 3 with one problem.
    EXPECT_EQ(LookAround(), heard);
    EXPECT_EQ(TakeProblems().size(), problems);
    for (const Ref<EntityCreature>& npc : three) {
      if (npc && npc->isInWorld) Leave(npc);
    }
  }
}
}  // namespace
}  // namespace world
