#include "act/actor/act_actor.h"
#include "combat/target/targets_test.h"
#include "engine/core/entity/entity_mgr.h"
#include "lua/api/bound_classes.h"
#include "net/proxy/connection_test.h"
#include "net/proxy/net_socket_manager.h"
#include "platform/types/type_registry.h"
#include "support/run_case.h"
#include "world/entity/entity_player.h"
#include "world/player/player_sync_pos_manager.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::StartsWith;

struct LuaFacadeSwitches : test::ConnectionTest {
  LuaFacadeSwitches() { lua_api::BindClasses(lua); }

  std::string Run(std::string_view call) {
    return test::RunCase(lua, fmt::format("return LuaFacade.{}", call));
  }

  LuaState lua;
};

TEST_F(LuaFacadeSwitches, AreThoseThatTheGameReads) {
  const EntityPlayer::State& player = EntityPlayer::Shared();
  const std::tuple<const char*, const bool*, bool> cases[] = {
      {"SetBattleServerMode", &player.battleServerMode, true},
      {"SetSceneLibra", &player.isLibraMode, false},
      {"PauseAllSynPos", &player.pauseSyncPos, false},
      {"PauseHandleData", &ServerProxy::Instance().pauseHandleData, false},
      {"SetIsAutoFindTarget", &PlayerLockTargetManager::Shared().IsAutoFindTarget, true},
      {"SetSilentReConnect", &NetSocketManager::GetInstance().silentReConnect, false},
  };
  for (const auto& [row, field, atFirst] : cases) {
    EXPECT_EQ(*field, atFirst) << row;
    for (const bool state : {true, false}) {
      EXPECT_EQ(Run(fmt::format("{}({})", row, state)), "");
      EXPECT_EQ(*field, state) << row;
    }
  }
}

TEST_F(LuaFacadeSwitches, LetThePlayerTellWhereHeIs) {
  servers.Run("wait_for('entry') attach('Avatar')");
  Enter();
  EntityPlayer player;
  EntityPlayer::Shared().Player = player;
  player.actor = SceneObject::Create("player")->Add<ACTActor>();
  player.actor->SetEnabled(false);  // the player stays where he is
  PlayerSyncPosManager::GetInstance().OnPlayerEnterWorld();
  Received();
  const auto countIn10Frames = [&](std::string_view call) {
    EXPECT_EQ(Run(call), "");
    for (int frame = 0; frame < 10; ++frame) {
      player.actor->SetPosition(player.actor->GetPosition() + Vector3::Right);
      Play();
    }
    return Received().size();
  };
  EXPECT_EQ(countIn10Frames("SetSyncPosSpaceFrame(2)"), 0);
  EXPECT_EQ(countIn10Frames("SetPlayerSyncPosState(true)"), 5);
}

TEST_F(LuaFacadeSwitches, SayWhoIsMissing) {
  for (const char* call : {"FindTargetByAI()", "SwitchLockTarget()", "SyncTime()"})
    EXPECT_EQ(Run(call), "case:1: there is no player") << call;
}

TEST_F(LuaFacadeSwitches, HoldMessagesBackAskForTheTimeAndReconnect) {
  EntityMgr::Instance().RegisterEntityType("PlayerAvatar", TypeRegistry::Instance().Get("EntityCreature"));
  servers.Run(R"(
    wait_for('entry')
    local me = attach('Avatar', {name = 'Ann'})
    wait_for('sync_time_req')
    me:call('count_resp', 1))");
  Enter();
  Received();
  EXPECT_EQ(Run("PauseHandleData(true)"), "");
  EXPECT_EQ(Run("SyncTime()"), "");
  Play(FrameSeconds, 3);
  EXPECT_THAT(Received(), ElementsAre("sync_time_req(0)"));
  EXPECT_EQ(Run("GetHandleQueueCount(), LuaFacade.GetRecieveQueueCount()"), "0 1");
  Run("PauseHandleData(false)");
  Play();
  EXPECT_EQ(Run("GetRecieveQueueCount()"), "0");

  ServerProxy::Instance().Disconnect();
  Run("TryReConnect()");
  Play(1, 4);
  EXPECT_THAT(Received(), ElementsAre(StartsWith("relogin(")));
}

struct LuaFacadeTargets : combat::TargetsTest {};

TEST_F(LuaFacadeTargets, AreSwitchedAndSought) {
  const Ref<EntityCreature> near = Meet("Monster", 3), far = Meet("Monster", 9);
  const std::pair<const char*, uint32_t> calls[] = {
      {"SwitchLockTarget()", near->id}, {"SwitchLockTarget()", far->id}, {"FindTargetByAI()", far->id}};
  for (const auto& [call, target] : calls) {
    Run(fmt::format("LuaFacade.{}", call));
    EXPECT_EQ(player->target_id(), target) << call;
  }
  Run("LuaFacade.SetAutoFindTargetFrequency(0.5)");
  EXPECT_EQ(PlayerLockTargetManager::Shared().AutoFindTargetFrequency, 0.5f);
}
}  // namespace
