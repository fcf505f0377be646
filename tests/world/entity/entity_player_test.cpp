#include "world/entity/entity_player.h"

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "engine/core/cache/local_cache.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/time/global.h"
#include "net/codec/value_codecs.h"
#include "net/definitions/entity_def.h"
#include "net/messages/pluto.h"
#include "platform/media/audio_listener.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/scene/scene.h"
#include "sdk/platform_sdk_mgr.h"
#include "view/camera/camera_manager.h"
#include "view/camera/camera_target_proxy.h"
#include "world/player/player_setting_manager.h"
#include "world/player/player_skill_manager.h"
#include "world/player/players_test.h"

namespace world {
namespace {
using namespace platform;
using testing::Contains, testing::ElementsAre, testing::IsEmpty, testing::Not;

class Players : public PlayersTest {
 protected:
  static void Touch(Vector3 point) {
    EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_TOUCH_TERRAIN, point);
  }
  // What a script gets from a call of the player.
  template <class Result> static Result Ask(std::string_view call) {
    return LuaDriver::Instance()->DoString<Result>(fmt::format("return EntityPlayer.Player:{}", call));
  }
};

TEST_F(Players, ComeAndGoWithAllThatOnlyTheyHave) {
  Ref<SkillManager> before;
  for (int visit = 0; visit < 2; ++visit) {
    const Ref<EntityPlayer> player = Enter();
    EXPECT_TRUE(player->IsPlayer());
    EXPECT_THAT(player->showBossBloodType, ElementsAre(3, 4));
    EXPECT_EQ(LocalCache::Read<int>("visits").value_or(0), visit);
    LocalCache::Write("visits", visit + 1, CacheLevel::Permanent);
    const Ref<EntityCreature> copy = EntityPlayer::Shared().ShowPlayer;
    EXPECT_EQ(copy->entityType, "SkillShowAvatar");

    const Ref<SkillManager> skills = player->skillManager;
    TakeCalls();
    Enter();
    EXPECT_THAT(TakeCalls(), ElementsAre("PlayerAvatar:OnEnterWorld()")) << "he was there";
    EXPECT_EQ(player->skillManager, skills);
    EXPECT_EQ(player->moveManager->accordingMode(), AccordingMode::AccordingStick);

    Step(1);
    Touch({1, 2, 3});
    EXPECT_THAT(TakeCalls(), ElementsAre("touch(1, 2, 3)"));
    Leave();
    EXPECT_THAT(TakeCalls(), Contains("PlayerAvatar:OnLeaveWorld()"));
    Touch({1, 2, 3});
    EXPECT_THAT(TakeCalls(), IsEmpty());
    EXPECT_FALSE(player || copy);
  }
  EXPECT_THAT(TakeProblems(), IsEmpty());
}

TEST_F(Players, CanBeEndedByAnyScriptThatHearsOfThem) {
  LuaDriver::Instance()->DoString(fmt::format(R"(
    local record = Record
    function Record(name, ...)
      record(name, ...)
      if name == LastWords then LuaFacade.DestroyEntity({}) end
    end)",
                                              PlayerId));
  for (const char* moment : {"PlayerAvatar:OnEnterWorld", "SkillShowAvatar:OnEnterWorld"}) {
    LuaDriver::Instance()->DoString(fmt::format("LastWords = '{}'", moment));
    EXPECT_FALSE(Enter()) << moment;
    EXPECT_FALSE(EntityPlayer::Shared().ShowPlayer) << moment;
    Step(1);
    Touch({1, 2, 3});
    EXPECT_THAT(TakeCalls(), Not(Contains("touch(1, 2, 3)")));
  }
  EXPECT_THAT(TakeProblems(), IsEmpty());
}

TEST_F(Players, TellOfATouchedPlaceTwiceASecondAtMost) {
  Enter();
  TakeCalls();
  Step(1);
  for (int tenths = 0; tenths <= 12; ++tenths) {
    Touch({static_cast<float>(tenths), 0, 0});
    Step(0.1);
  }
  EXPECT_THAT(TakeCalls(), ElementsAre("touch(0, 0, 0)", "touch(6, 0, 0)", "touch(12, 0, 0)"));
  TakeProblems();
}

TEST_F(Players, HearTheServersClock) {
  Enter();
  TakeCalls();
  Call("sync_time_resp", int64_t{5123});
  EXPECT_EQ(Global::serverTimeStamp(), 5123u);
  TakeProblems();
  Call("sync_time_resp", int64_t{999});
  EXPECT_THAT(TakeProblems(), test::Lines("999 ms"));
  Call("MonsterPartDestroyResp", ToBytes("x"));
  EXPECT_THAT(TakeCalls(), ElementsAre("PlayerAvatar:sync_time_resp(5)"));
}

TEST_F(Players, TellTheServerWhenTheyLand) {
  const auto definition = std::make_shared<EntityDef>();
  definition->Base.Add({1, "buff_event", {&VUInt8::Instance()}});
  const Ref<EntityPlayer> player = Enter();
  GiveModel(*player);
  player->OnActorLoaded();
  Pluto::CurrentEntity() = definition;
  TakeMessages();
  player->actor->actorState->SetOnGround(false);
  player->actor->actorState->SetOnGround(true);
  EXPECT_THAT(TakeMessages(), testing::EndsWith("1|buff_event|1\n"));
  TakeProblems();
}

TEST_F(Players, AreWhereTheUserSeesAndHears) {
  PlayerSettingManager::GetInstance().hidePlayer = true;
  const Ref<EntityPlayer> player = Enter();
  GiveModel(*player);
  player->OnActorLoaded();
  const Ref<SceneObject> body = player->actor->GetOwner();
  EXPECT_EQ(CameraTargetProxy::instance().GetTargetTransform(),
            player->actor->boneController->GetCameraSlot());
  EXPECT_EQ(CameraManager::GetInstance().mainCamera->data.target, Ref(CameraUtil::GetDefaultCameraTarget()));
  EXPECT_TRUE(body->Get<AudioListener>());
  EXPECT_FALSE(body->Get<SkinnedMeshRenderer>()->IsEnabled());
  Scenes::Unload(Scenes::Active());
  Step();
  EXPECT_TRUE(body) << "it goes with him to the next scene";
  EXPECT_THAT(TakeProblems(), IsEmpty());
}

TEST_F(Players, AnswerTheirScripts) {
  const Ref<EntityPlayer> player = Enter();
  GiveModel(*player);
  player->OnActorLoaded();
  EXPECT_TRUE(Ask<bool>("IsCurrPosInMap(3)") && Ask<bool>("IsCurrPosInMap(2)") &&
              Ask<bool>("IsCurrPosInMap(1)"));
  EXPECT_FALSE(Ask<bool>("IsCurrPosInMap(7)"));

  for (const auto& [yaw, face] : {std::pair(190.0f, 5.0f), {90.0f, 135.0f}}) {
    CameraManager::GetInstance().CameraTransform()->SetEulerAngles({0, yaw, 0});
    Ask<Value>("FaceToCamera()");
    EXPECT_NEAR(player->face().y, face, 0.01);
  }

  Ask<Value>("SetPlayerGroundSkillPosList({1, 3, 2, 5})");
  for (const char* bad : {"{1, 3, 2}", "{1, 3, 1, 5}"})
    EXPECT_THAT([&] { Ask<Value>(fmt::format("SetPlayerGroundSkillPosList({})", bad)); },
                test::Raises("skill button"));
  const PlayerSkillManager::Layout kept{{SkillButton{1}, SkillSlot{3}}, {SkillButton{2}, SkillSlot{5}}};
  EXPECT_EQ(PlayerSkillManager::GetInstance().ground, kept);
  TakeProblems();
}

TEST_F(Players, CrashWithTheirGlider) {
  const Ref<EntityPlayer> player = Enter();
  const Ref<SceneObject> glider = SceneObject::Create("fly(Clone)"),
                         interface = SceneObject::Create("UICamera");
  player->GlideDeath();
  EXPECT_EQ(player->position, (Vector3{850.1f, 1696.29f, 217}));
  EXPECT_FALSE(interface->IsActive());
  Step(2);
  EXPECT_FALSE(glider || interface->IsActive());
  Step(0.2);
  EXPECT_TRUE(interface->IsActive());
  player->GlideDeath();
  TakeProblems();
}

TEST_F(Players, AreReportedToTheSdk) {
  struct Sdk : PlatformSdkMgr {
    void ShowSDKLog(std::string_view function, const SdkRole& role) override {
      report = fmt::format("{} {} {} {} {} {} {} {} {} {}", function, role.roleId, role.roleName,
                           role.roleLevel, role.vipLevel, role.serverId, role.serverName, role.diamond,
                           role.guildName, role.createTime);
    }
    std::string report;
  };
  const Ref<Sdk> sdk = SceneObject::Create("sdk")->Add<Sdk>();
  const Ref<EntityPlayer> player = Enter();
  player->name = "Ann";
  player->guild_name = "Wolves";
  player->SetLevel(12);
  LuaDriver::Instance()->DoString(R"(
    local player = EntityPlayer.Player
    player.vip_level = 3
    player.money_coupons = 500
    player:SetServerInfo('s1', 'Moon')
    player:ShowSDKLog('submit', 'levelUp'))");
  EXPECT_EQ(sdk->report, "submit 77 Ann 12 3 s1 Moon 500 Wolves levelUp");
  TakeProblems();
}
}  // namespace
}  // namespace world
