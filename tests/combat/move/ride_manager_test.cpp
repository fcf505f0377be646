#include "combat/move/ride_manager.h"

#include <algorithm>

#include "act/actor/pooled_characters_test.h"
#include "act/system/act_system_driver.h"
#include "act/system/act_system_tools.h"
#include "platform/scene/scene.h"
#include "view/camera/camera_target_proxy.h"
#include "world/entity/entity_player.h"
#include "world/player/player_setting_manager.h"
#include "world/player/players_test.h"

namespace combat {
namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;

class Mounts : public act::PooledCharactersTest {
 protected:
  static constexpr int32_t Pony = 4002, NoRecord = 9999;

  Mounts() {
    auto& records = ACTSystemDriver::GetInstance()->SystemData.ActorList;
    records.LoadOrCreate(Pony)->ModelPath = records.LoadOrCreate(Horse)->ModelPath;
    Begin(rider);
  }

  void Begin(EntityCreature& creature) {
    creature.id = 7;
    creature.isInWorld = true;
    creature.actor = MakeFresh(Guard);
    creature.actor->owner = Ref<Object>(static_cast<Entity&>(creature));
  }

  // Until all models that were asked for have come.
  static void Wait() {
    for (int frame = 0; frame < 6; ++frame) {
      Settle();
      Step();
    }
  }
  void Ride(int32_t mount, float scale = 1) {
    rider.SetRide(mount, scale);
    Wait();
  }

  // The records of all mounts that are not in the pool.
  static std::vector<int32_t> Standing() {
    std::vector<int32_t> mounts;
    for (const Ref<ACTActor>& actor : Scenes::FindAll<ACTActor>()) {
      if (actor->actorData->ID != Guard) mounts.push_back(actor->actorData->ID);
    }
    return mounts;
  }

  EntityCreature rider;
};

TEST_F(Mounts, CarryTheirRider) {
  rider.SetRide(Horse, 2);
  EXPECT_TRUE(rider.IsRiding() && !rider.IsRidingValid());
  EXPECT_EQ(rider.rideManager->speed(), 9);
  Wait();
  const Ref<ACTActor> horse = rider.rideManager->ride();
  ASSERT_TRUE(horse);
  EXPECT_EQ(horse->GetOwner().GetName(), "Ride:7-4001");
  EXPECT_EQ(horse->GetBody().GetLocalScale(), Vector3::One * 2);
  EXPECT_EQ(rider.controlActor(), horse);
  Ride(0, -1);
  EXPECT_FALSE(rider.actor->IsRiding());
  EXPECT_EQ(rider.rideManager->speed(), 0);
}

TEST_F(Mounts, GoWhenTheRideEnds) {
  const std::function<void()> ends[] = {
      [this] { rider.SetRide(0, 1); },
      [this] { rider.DestroyActor(); },
      [this] { rider.OnLeaveWorld(); },
  };
  for (const auto& end : ends) {
    Ride(Horse);
    EXPECT_THAT(Standing(), ElementsAre(Horse));
    end();
    EXPECT_THAT(Standing(), IsEmpty());
    EXPECT_FALSE(rider.IsRiding());
    rider.OnLeaveWorld();
    Begin(rider);
  }
}

TEST_F(Mounts, AreReplacedOnlyByOthers) {
  Ref<ACTActor> last;
  const auto isReplaced = [&] {
    EXPECT_EQ(Standing().size(), 1);
    const Ref<ACTActor> former = std::exchange(last, rider.rideManager->ride());
    return former != last;
  };
  Ride(Horse);
  EXPECT_TRUE(isReplaced());
  Ride(Horse);
  EXPECT_FALSE(isReplaced());
  Ride(Pony);
  EXPECT_TRUE(isReplaced());
  Ride(Pony, 2);
  EXPECT_TRUE(isReplaced());
  Ride(Pony, -1);
  EXPECT_TRUE(isReplaced());
  EXPECT_EQ(last->GetBody().GetLocalScale(), Vector3::One) << "its own size";
  rider.rideManager->RefreshRide();
  Wait();
  EXPECT_FALSE(isReplaced());
}

TEST_F(Mounts, ComeForTheNewestWishAlone) {
  struct Case {
    const char* meanwhile;  // after it has asked for a horse
    std::function<void()> happens;
    std::vector<int32_t> standing;
  };
  const Case cases[] = {
      {"nothing", [] {}, {Horse}},
      {"a refresh", [this] { rider.rideManager->RefreshRide(); }, {Horse}},
      {"another wish", [this] { rider.SetRide(Pony, 1); }, {Pony}},
      {"two", [this] { rider.SetRide(Pony, 1), rider.SetRide(Horse, 1); }, {Horse}},
      {"no wish any more", [this] { rider.SetRide(0, 1); }, {}},
      {"its model goes", [this] { rider.DestroyActor(); }, {}},
      {"it leaves the world", [this] { rider.OnLeaveWorld(); }, {}},
  };
  for (const bool isUnderWay : {false, true}) {
    for (const auto& [meanwhile, happens, standing] : cases) {
      rider.SetRide(Horse, 1);
      if (isUnderWay) Step();
      happens();
      Wait();
      EXPECT_EQ(Standing(), standing) << meanwhile << isUnderWay;
      rider.OnLeaveWorld();
      EXPECT_THAT(Standing(), IsEmpty()) << meanwhile;
      pool.Clear();
      Begin(rider);
    }
  }
}

TEST_F(Mounts, AreAskedForAgainAfterAChangeOfScene) {
  rider.SetRide(Horse, 1);
  pool.BeforeLoadScene();
  Wait();
  EXPECT_THAT(Standing(), IsEmpty());
  rider.rideManager->RefreshRide();
  Wait();
  EXPECT_THAT(Standing(), ElementsAre(Horse));
}

TEST_F(Mounts, StayAwayIfTheyCannotCarry) {
  Ride(NoRecord);
  EXPECT_THAT(TakeLog(),
              Lines("LoadActor数据配置错误 actorID = 9999", "创建坐骑模型出错，坐骑模型id = 9999"));
  Ride(Horse);
  Ride(Wolf);
  EXPECT_THAT(TakeLog(), Lines("坐骑模型id = 1001没有ride_slot挂载点"));
  EXPECT_THAT(Standing(), ElementsAre(Horse)) << "the last one that could";
}

TEST_F(Mounts, AreHiddenWithTheirRiders) {
  PlayerSettingManager& settings = PlayerSettingManager::GetInstance();
  const std::pair<const char*, std::function<void(bool)>> cases[] = {
      {"all others", [&](bool isHidden) { settings.hideOtherPlayer = isHidden; }},
      {"too many", [&](bool isHidden) { rider.crowd.SetIsHideEntity(isHidden); }},
      {"this one", [&](bool isHidden) { rider.actor->SetVisible(!isHidden); }},
  };
  for (const auto& [who, hide] : cases) {
    for (const bool isHidden : {true, false}) {
      hide(isHidden);
      Ride(Horse);
      EXPECT_EQ(rider.rideManager->ride()->IsVisible(), !isHidden) << who;
      Ride(0);
    }
  }
}

TEST_F(Mounts, LeaveTheirRidersAsTheyLook) {
  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  SceneObject& glow = *SceneObject::Create("glow", rider.actor->GetOwner());
  glow.tag = ACTSystemTools::FxTag;
  PlayerSettingManager::GetInstance().hideOtherPlayer = true;  // and the mounts of all others
  for (const bool glows : {true, false}) {
    ACTActor::Shared() = {.ForceHideFx = glows, .HideFxType = {"Ride"}};
    glow.SetActive(glows);
    Ride(Horse);
    EXPECT_EQ(rider.controlActor()->GetOwner().GetLayer(), layers.TransparentFX);
    EXPECT_EQ(rider.actor->GetOwner().GetLayer(), layers.Actor);
    EXPECT_EQ(glow.IsActive(), glows);
    Ride(0);
  }
}

TEST_F(Mounts, TakeTheCameraAndThePlayerAlongToOtherScenes) {
  EntityPlayer player;
  Begin(player);
  EntityPlayer::Shared().Player = player;
  PlayerSettingManager::GetInstance().hideOtherPlayer = true;
  const auto followed = [] { return CameraTargetProxy::instance().GetTargetTransform(); };
  player.SetRide(Horse, 1);
  Wait();
  const Ref<ACTActor> horse = player.rideManager->ride();
  EXPECT_EQ(followed(), horse->boneController->GetCameraSlot());
  EXPECT_TRUE(horse->IsVisible() && horse->footStep->canUse);
  Scenes::Unload(Scenes::Active());
  Step();
  EXPECT_TRUE(horse && player.actor);
  player.SetRide(0, 1);
  EXPECT_EQ(followed(), player.actor->boneController->GetCameraSlot());
  Scenes::Unload(Scenes::Active());
  Step();
  EXPECT_TRUE(player.actor);
}

class Riders : public world::PlayersTest {};

TEST_F(Riders, KeepTheirWishUntilTheyHaveAModel) {
  const Ref<EntityCreature> riders[] = {Make("Dummy"), Enter()};
  for (const Ref<EntityCreature>& rider : riders) {
    const auto finish = [&] {
      for (int model = 0; model < 2; ++model) Finish();
      const Ref<ACTActor> mount = rider->rideManager->ride();
      return std::pair(rider->actor->actorData->ID, mount ? mount->actorData->ID : 0);
    };
    rider->SetRide(Horse, 1);
    rider->SetActor(Guard);
    EXPECT_EQ(finish(), std::pair(Guard, Horse)) << rider->entityType;
    rider->SetActor(Archer);
    EXPECT_EQ(finish(), std::pair(Archer, Horse)) << rider->entityType;
    rider->SetActor(Guard);
    rider->SetRide(0, 1);
    EXPECT_EQ(finish(), std::pair(Guard, 0)) << rider->entityType;
    rider->SetRide(Horse, 1);
    pool.BeforeLoadScene();
    Registry().OnEnterScene();
    EXPECT_EQ(finish(), std::pair(Guard, Horse)) << rider->entityType;
  }
}
}  // namespace
}  // namespace combat
