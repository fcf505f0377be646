#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "engine/core/entity/entity_mgr.h"
#include "net/proxy/connection_test.h"
#include "support/allocations.h"
#include "world/entity/boss_sync_pos_manager.h"
#include "world/entity/entity_player.h"
#include "world/player/player_sync_pos_manager.h"

namespace world {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty, testing::UnorderedElementsAre;

constexpr uint32_t PlayerId = EntityMgr::ClientEntityIDMax;  // the servers' first entity
constexpr uint32_t WolfId = PlayerId + 1;

// The player, and a wolf that the client moves for the server. Both models stand at the origin.
class PositionUploads : public test::ConnectionTest {
 protected:
  PositionUploads() {
    EntityPlayer::Shared().Player = player;
    player.id = PlayerId;
    player.actor = MakeModel();
    player.moveManager = moves;
    player.banBeControlled = true;
    moves.SetOwner(player);
    wolf.id = WolfId;
    wolf.actor = MakeModel();
    servers.Run("wait_for('entry') attach('Avatar') spawn('Monster')");
    Enter();
    Received();
    ofPlayer.SetSyncPosState(true);
  }

  static Ref<ACTActor> MakeModel() {
    const Ref<SceneObject> model = SceneObject::Create("model");
    for (const char* part : {"BeHitSlot_3", "BeHitSlot_1", "BeHitSlot_2"})
      SceneObject::Create(part, *model)->GetTransform().SetLocalPosition({0, 1, 0});
    const Ref<ACTActor> actor = model->Add<ACTActor>();
    actor->SetEnabled(false);  // it stays where it is
    return actor;
  }

  std::vector<std::string> HearIn(int frames) {
    Play(FrameSeconds, frames);
    return Received();
  }

  EntityPlayer player;
  EntityCreature wolf;
  MoveManager moves;
  PlayerSyncPosManager& ofPlayer = PlayerSyncPosManager::GetInstance();
};

TEST_F(PositionUploads, RoundAndCut) {
  struct Case {
    Vector3 place, angles;
    const char *player, *follower;
  };
  const Case cases[] = {
      {{12.345f, 0.5f, -7.891f}, {0, 90, 0}, "0, 45, 0, 1234, 50, -789", "0, 45, 0, 1234, 50, -789"},
      {{1, 2, 3}, {31, 357, 0}, "16, 179, 0, 100, 200, 300", "15, 178, 0, 100, 200, 300"},
      {{3e9f, 0, 0}, {0, 359.5f, 0}, "0, 180, 0, 2147483647, 0, 0", "0, 179, 0, 2147483647, 0, 0"},
  };
  ofPlayer.SetSyncPosSpaceFrame(1);
  ofPlayer.OnPlayerEnterWorld();
  wolf.SetDelegateEid(PlayerId);
  HearIn(12);
  for (const Case& one : cases) {
    for (const Ref<ACTActor>& model : {player.actor, wolf.actor}) {
      model->SetPosition(one.place);
      model->TurnTo(one.angles);
    }
    EXPECT_THAT(HearIn(4), UnorderedElementsAre(fmt::format("move({})", one.player),
                                                fmt::format("move({}, {})", WolfId, one.follower)));
  }
}

TEST_F(PositionUploads, ComeFromAPlayerWhoMoves) {
  const auto moveTo = [this](Vector3 place) {
    player.actor->SetPosition(place);
    return HearIn(6).size();
  };
  ofPlayer.OnPlayerEnterWorld();
  ofPlayer.OnPlayerEnterWorld();  // once more without having left
  EXPECT_EQ(moveTo({0.1f, 5, -0.1f}), 0) << "hardly, and upwards";
  EXPECT_EQ(moveTo({0.2f, 5, 0}), 1);
  EXPECT_EQ(moveTo({0.3f, 5, 0.1f}), 0) << "from where the server knows him";
  EXPECT_EQ(moveTo({0.2f, 5, -0.3f}), 1);

  EntityPlayer::Shared().pauseSyncPos = true;
  EXPECT_EQ(moveTo({1, 0, 0}), 0);
  EntityPlayer::Shared().pauseSyncPos = false;
  moves.SetAccordingMode(AccordingMode::AccordingPathFly);
  EXPECT_EQ(moveTo({2, 0, 0}), 0);
  moves.SetAccordingMode(AccordingMode::AccordingStick);
  ofPlayer.SetSyncPosState(false);
  EXPECT_EQ(moveTo({3, 0, 0}), 0);
  ofPlayer.SetSyncPosState(true);
  EXPECT_EQ(moveTo({3, 0, 0}), 1);
  ofPlayer.OnPlayerLeaveWorld();
  EXPECT_EQ(moveTo({4, 0, 0}), 0);
}

TEST_F(PositionUploads, ComeFromAFollowerWhileItIsTheClients) {
  wolf.actor->SetPosition({1, 0, 0});
  wolf.SetDelegateEid(PlayerId);
  EXPECT_TRUE(wolf.isClientControlServerEntity);
  EXPECT_THAT(HearIn(9), IsEmpty());
  EXPECT_EQ(HearIn(2).size(), 1);
  wolf.actor->SetPosition({2, 0, 0});
  EXPECT_EQ(HearIn(3).size(), 1);
  wolf.actor->SetPosition({3, 0, 0});
  wolf.SetDelegateEid(WolfId);
  EXPECT_FALSE(wolf.isClientControlServerEntity);
  EXPECT_THAT(HearIn(20), IsEmpty());
}

TEST_F(PositionUploads, TellOfThePartsOfABossThatAreLeft) {
  BossSyncPosManager ofBoss(wolf);
  wolf.actor->SetPosition({1, 0, 0});
  ofBoss.OnBossEnterWorld();
  ofBoss.OnDestroyPart(2);
  const auto parts = ElementsAre(fmt::format("move({}, 1, 100, 100, 0)", WolfId),
                                 fmt::format("move({}, 3, 100, 100, 0)", WolfId));
  EXPECT_THAT(HearIn(30), parts);
  EXPECT_THAT(HearIn(30), parts) << "moved or not";
  ofBoss.OnBossLeaveWorld();
  EXPECT_THAT(HearIn(30), IsEmpty());
}

TEST_F(PositionUploads, WaitForALineAndThenTellWhereEverybodyStands) {
  BossSyncPosManager ofBoss(wolf);
  ofPlayer.OnPlayerEnterWorld();
  wolf.SetDelegateEid(PlayerId);
  ofBoss.OnBossEnterWorld();
  HearIn(12);
  const auto walk = [&] {
    for (int metres = 1; metres <= 60; ++metres) {
      for (const Ref<ACTActor>& model : {player.actor, wolf.actor})
        model->SetPosition({static_cast<float>(metres), 0, 0});
      Play();
    }
  };
  ServerProxy::Instance().Disconnect();
  Call("count_req", {7});
  walk();
  ServerProxy::Instance().ReConnect();
  Play();
  servers.Run("line.stop_reading()");  // so that the relogin has no answer
  walk();
  EXPECT_THAT(Received(), IsEmpty());
  ofBoss.OnBossLeaveWorld();

  ServerProxy::Instance().Disconnect();
  ServerProxy::Instance().ReConnect();
  const auto relogin = testing::StartsWith("relogin(");
  EXPECT_THAT(HearIn(12),
              UnorderedElementsAre(relogin, relogin, relogin, "count_req(7)", "move(0, 0, 0, 6000, 0, 0)",
                                   fmt::format("move({}, 0, 0, 0, 6000, 0, 0)", WolfId)));
}

TEST_F(PositionUploads, LeaveRoomForCallsOnADeadLine) {
  ofPlayer.SetSyncPosSpaceFrame(1);
  ofPlayer.OnPlayerEnterWorld();
  servers.Run("line.fall_silent() line.stop_reading()");
  Call("count_req", {7});
  for (int metres = 1; metres <= 600; ++metres) {
    player.actor->SetPosition({static_cast<float>(metres), 0, 0});
    Play();
  }
  ServerProxy::Instance().ReConnect();
  EXPECT_THAT(HearIn(12), testing::Contains("count_req(7)"));
}

TEST_F(PositionUploads, AllocateNothing) {
  BossSyncPosManager ofBoss(wolf);
  ofPlayer.OnPlayerEnterWorld();
  wolf.SetDelegateEid(PlayerId);
  ofBoss.OnBossEnterWorld();
  const auto walk = [this] {
    for (int frame = 0; frame < 60; ++frame) {
      for (const Ref<ACTActor>& model : {player.actor, wolf.actor})
        model->SetPosition(model->GetPosition() + Vector3{1, 0, 0});
      Step();
    }
  };
  walk();
  EXPECT_EQ(test::CountAllocations(walk), 0u);
  Play();
  EXPECT_GT(Received().size(), 50);
}
}  // namespace
}  // namespace world
