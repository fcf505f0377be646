#include "world/player/player_timer_manager.h"

#include "engine/core/entity/entity_mgr.h"
#include "foundation/time/global.h"
#include "net/proxy/connection_test.h"
#include "platform/core/clock.h"
#include "platform/types/type_registry.h"
#include "support/tables.h"

namespace world {
namespace {
using namespace std::chrono_literals;
using platform::Action;
using testing::ElementsAre, testing::IsEmpty, testing::StartsWith;

class ServerClock : public test::ConnectionTest {
 protected:
  static constexpr uint64_t Midnight = 1'893'427'200'000;  // of 2030-01-01, in UTC+8

  PlayerTimerManager& clock = PlayerTimerManager::GetInstance();
};

TEST_F(ServerClock, AsksOnceAMinute) {
  const auto& player = platform::TypeRegistry::Instance().Get("EntityCreature");
  EntityMgr::Instance().RegisterEntityType("PlayerAvatar", player);
  servers.Run("wait_for('entry') attach('Avatar', {name = 'Ann'})");
  Enter();
  clock.SyncTimeResp(Midnight);
  clock.OnPlayerEnterWorld();
  clock.OnPlayerEnterWorld();  // once more without having left
  Received();
  Play(5, 11);
  EXPECT_THAT(Received(), IsEmpty());
  Play(5, 2);
  EXPECT_THAT(Received(), ElementsAre(fmt::format("sync_time_req({})", Midnight + 65'000)));

  Play(1.5);
  clock.SyncServerTimeReq();
  Play(1.5);
  EXPECT_THAT(Received(), IsEmpty()) << "too soon";
  clock.RefreshLocalTimeStamp();
  Play();
  EXPECT_THAT(Received(), ElementsAre(StartsWith("sync_time_req")));

  clock.OnPlayerLeaveWorld();
  Play(5, 13);
  EXPECT_THAT(Received(), IsEmpty());
}

TEST_F(ServerClock, TellsTheTimeWhereTheServerStands) {
  clock.SyncTimeResp(Midnight + 22'400'123);
  EXPECT_EQ(PlayerTimerManager::GetNowServerDateTime(),
            std::chrono::sys_days(2030y / 1 / 1) + 6h + 13min + 20s);
  EXPECT_EQ(PlayerTimerManager::GetCurrentSecond(), 22'400);
  EXPECT_EQ(PlayerTimerManager::GetNowServerMillisecond(), 123);
}

TEST_F(ServerClock, MovesOnEvery15Seconds) {
  const auto secondAfter = [](double seconds) {
    Step(0.5, static_cast<int>(seconds * 2));
    return Global::Instance().currentSecond;
  };
  clock.SyncTimeResp(Midnight + 14'200);
  clock.SyncTimeResp(Midnight + 14'200);  // changes nothing but the time
  EXPECT_EQ(secondAfter(0.5), 0);
  EXPECT_EQ(secondAfter(2), 15);
  EXPECT_EQ(secondAfter(13), 15);
  EXPECT_EQ(secondAfter(2), 30);
  clock.OnPlayerLeaveWorld();
  EXPECT_EQ(secondAfter(20), 30);
  clock.SyncTimeResp(Midnight + 60'000);
  EXPECT_EQ(secondAfter(1), 60) << "the next answer starts it again";
}

TEST_F(ServerClock, TellsOnceWhoWaitsForAnAnswer) {
  int calls = 0;
  const auto count = Action<>::Unowned([&] { ++calls; });
  clock.SetSyncTimeCallback(Action<>::Unowned([&] {
    ++calls;
    clock.SetSyncTimeCallback(count);  // is forgotten with this one
  }));
  for (int answer = 0; answer < 3; ++answer) clock.SyncTimeResp(Midnight);
  EXPECT_EQ(calls, 1);
}

TEST_F(ServerClock, LetsTheConnectionEndAfterALongSilence) {
  const auto enterWith = [this](std::string_view timeout) {
    test::AddRows("global_params", {fmt::format("<id>80</id><value>{}</value>", timeout)});
    clock.OnPlayerEnterWorld();
    return RemoteProxy::Instance().worker.closeTimeout();
  };
  platform::WallClock::Set({}, -3h - 30min);
  EXPECT_EQ(enterWith("45000"), 45'000);
  EXPECT_EQ(Global::Instance().localTimeZone, -3);
  EXPECT_EQ(enterWith("soon"), 45'000);
  EXPECT_THAT(TakeLog(), test::Lines("stays at 45000 ms"));
}
}  // namespace
}  // namespace world
