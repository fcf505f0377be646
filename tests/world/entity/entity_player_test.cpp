/*
 * Checks what the user's own player adds to a creature: his entry and exit, the copy of him kept
 * as ShowPlayer, touches on the ground, the server's clock, camera and sound, his place on the map
 * and the report to the SDK. Enter brings him into the world, Dress gives him a model and Leave
 * takes him out; Call delivers a message of the server, and Ask calls his methods from a script.
 * Camera, settings, sound and the shared Player are global state, so several tests look at what he
 * leaves behind.
 */
#include "world/entity/entity_player.h"

#include "act/actor/act_actor.h"
#include "audio/audio_manager.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "engine/core/cache/local_cache.h"
#include "engine/core/constants/battle_attri_config.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/time/global.h"
#include "net/codec/value_codecs.h"
#include "net/definitions/entity_def.h"
#include "net/messages/pluto.h"
#include "platform/media/audio_listener.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/scene/scene.h"
#include "support/ground.h"
#include "support/recording_sdk.h"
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
  // Raises the event of a touch on the terrain directly, so no screen, camera or ray is involved.
  // Whoever listens to it reacts.
  static void Touch(Vector3 point) {
    EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_TOUCH_TERRAIN, point);
  }
  // What a script gets from a call of the player.
  template <class Result> static Result Ask(std::string_view call) {
    // The call is put behind a colon, so it must start with a method name, and the player himself
    // becomes its first argument.
    return LuaDriver::Instance()->DoString<Result>(fmt::format("return EntityPlayer.Player:{}", call));
  }
};

TEST_F(Players, ComeAndGoWithAllThatOnlyTheyHave) {
  // The second visit shows that nothing of the first is in the way, and that the stored count
  // outlives the player: it reads 0 at first, as nothing is stored yet, and then 1.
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
    // Entering while he is already there must not build him anew. The script hears OnEnterWorld
    // alone, and the same SkillManager stays in use.
    Enter();
    EXPECT_THAT(TakeCalls(), ElementsAre("OnEnterWorld()")) << "he was there, and so was his copy";
    EXPECT_EQ(player->skillManager, skills);
    EXPECT_EQ(player->moveManager->accordingMode(), AccordingMode::AccordingStick);

    // Touches are limited in time, so a second passes first to let this one through.
    Step(1);
    Touch({1, 2, 3});
    EXPECT_THAT(TakeCalls(), ElementsAre("touch(1, 2, 3)"));
    Leave(player);
    TakeCalls();
    Touch({1, 2, 3});
    EXPECT_THAT(TakeCalls(), IsEmpty());
    // Leaving ends both entities, and both references turn empty on their own. The touch before
    // this shows that his listener is gone too.
    EXPECT_FALSE(player || copy);
  }
}

TEST_F(Players, CanBeEndedByTheirScriptAndByThatOfTheirCopy) {
  for (const char* who : {"PlayerAvatar", "SkillShowAvatar"}) {
    // The script destroys the player in the middle of his own entry, once from his hook and once
    // from that of his copy. In both cases the entry has to stop there: Enter returns nothing, no
    // copy is left, and no listener for touches remains.
    Run(fmt::format(R"(
      function hooks.OnEnterWorld(creature)
        if creature.entityType == '{}' then LuaFacade.DestroyEntity({}) end
      end)",
                    who, PlayerId));
    EXPECT_FALSE(Enter()) << who;
    EXPECT_FALSE(EntityPlayer::Shared().ShowPlayer) << who;
    Step(1);
    Touch({1, 2, 3});
    EXPECT_THAT(TakeCalls(), Not(Contains("touch(1, 2, 3)"))) << who;
  }
}

TEST_F(Players, TellOfATouchedPlaceTwiceASecondAtMost) {
  Enter();
  Step(1);
  TakeCalls();
  // The touches come 0.2 s apart. After the one at 0 s, those at 0.2 and 0.4 s are too early and
  // the one at 0.6 s passes, then the next at 1.2 s. Those dropped are lost, not sent later.
  for (const float x : {0, 1, 2, 3, 4, 5, 6}) {
    Touch({x, 0, 0});
    Step(0.2);
  }
  EXPECT_THAT(TakeCalls(), ElementsAre("touch(0, 0, 0)", "touch(3, 0, 0)", "touch(6, 0, 0)"));
}

TEST_F(Players, HearTheServersClock) {
  Enter();
  TakeCalls();
  // The clock keeps 5123 ms, while the script gets 5 whole seconds. The 999 ms that follow are
  // less than one second: they are reported as a problem and never reach the script.
  Call("sync_time_resp", int64_t{5123});
  EXPECT_EQ(Global::serverTimeStamp(), 5123u);
  Call("sync_time_resp", int64_t{999});
  EXPECT_THAT(TakeProblems(), test::Lines("999 ms"));
  Call("MonsterPartDestroyResp", ToBytes("x"));  // says nothing to anybody
  EXPECT_THAT(TakeCalls(), ElementsAre("sync_time_resp(5)"));
}

TEST_F(Players, TellTheServerWhenTheyLand) {
  const auto definition = std::make_shared<EntityDef>();
  // The message can be written only if the current definition knows buff_event, so it gets number
  // 1 and one argument of the type VUInt8.
  definition->Base.Add({1, "buff_event", {&VUInt8::Instance()}});
  const Ref<EntityPlayer> player = Enter();
  Dress(player, Guard);
  Pluto::CurrentEntity() = definition;
  TakeMessages();
  // He has to leave the ground first, as a landing is the change and not the state.
  player->actor->actorState->SetOnGround(false);
  player->actor->actorState->SetOnGround(true);
  EXPECT_THAT(TakeMessages(), testing::EndsWith("1|buff_event|1\n"));
}

TEST_F(Players, AreWhereTheUserSeesAndHears) {
  // The setting is made before he enters, so a model that arrives later has to heed it as well.
  // Its skins are switched off, but camera and ear still follow him.
  PlayerSettingManager::GetInstance().hidePlayer = true;
  const Ref<EntityPlayer> player = Enter();
  Dress(player, Guard);
  EXPECT_EQ(CameraTargetProxy::instance().GetTargetTransform(),
            player->actor->boneController->GetCameraSlot());
  EXPECT_EQ(CameraManager::GetInstance().mainCamera->data.target, Ref(CameraUtil::GetDefaultCameraTarget()));
  for (const auto& skin : player->actor->equipController->GetSkinnedMeshRenderers())
    EXPECT_FALSE(skin->IsEnabled());
  const Ref<SceneObject> body = player->actor->GetOwner();
  EXPECT_TRUE(body->Get<AudioListener>());
  // Unloading a scene destroys its objects, so the body lives on just because it does not belong
  // to the active scene.
  Scenes::Unload(Scenes::Active());
  Step();
  EXPECT_TRUE(body) << "it goes with him to the next scene";
}

// The root of all sound has an ear, too, for the time without a player.
TEST_F(Players, LeaveTheGameAnEar) {
  const Ref<SceneObject> root = SceneObject::Create("root");
  AudioManager::Instance().SetRootGameObject(*root);
  const Ref<EntityPlayer> player = Enter();
  Registry().SetCurrentEntity(player);
  // Tells which object the sound is heard from at the moment: the owner of the live AudioListener.
  const auto live = [] { return Ref<SceneObject>(AudioListener::GetLive()->GetOwner()); };
  EXPECT_EQ(live(), root);
  // The ear moves when a model is put on, not when he enters. The second model shows that it
  // follows a change, with the root's own ear still off.
  for (const int32_t model : {Guard, Archer}) {
    Dress(player, model);
    EXPECT_EQ(live(), Ref(player->actor->GetOwner())) << model;
    EXPECT_FALSE(root->Get<AudioListener>()->IsEnabled());
  }
  // Another creature with a model comes and goes without taking the ear along or waking that of
  // the root.
  const Ref<EntityCreature> another = Arrive("CreateRoleAvatar", {{"vocation", uint16_t{1}}});
  Dress(another, Guard);
  Leave(another);
  EXPECT_EQ(live(), Ref(player->actor->GetOwner()));
  EXPECT_FALSE(root->Get<AudioListener>()->IsEnabled());
  Leave(player);
  EXPECT_EQ(live(), root);

  const Ref<EntityPlayer> next = Enter();
  Dress(next, Guard);
  // The ear is lost together with the model here, before he leaves, so Leave cannot count on
  // finding the model when it gives the sound back to the root.
  Destroy(Ref(next->actor->GetOwner()));
  Leave(next);
  EXPECT_EQ(live(), root) << "also after a script has destroyed his model";
}

TEST_F(Players, AnswerTheirScripts) {
  const Ref<EntityPlayer> player = Enter();
  Dress(player, Guard);
  const std::pair<int, bool> checks[] = {{1, true}, {2, true}, {3, true}, {7, false}};
  for (const auto& [type, isTrue] : checks)
    EXPECT_EQ(Ask<bool>(fmt::format("IsCurrPosInMap({})", type)), isTrue) << type << " without a map";

  // He turns to the opposite of the camera's direction, and his face counts in steps of two
  // degrees: 190 + 180 = 370, which is 10 degrees, so 5, and 90 + 180 = 270, so 135.
  for (const auto& [yaw, face] : {std::pair(190.0f, 5.0f), {90.0f, 135.0f}}) {
    CameraManager::GetInstance().CameraTransform()->SetEulerAngles({0, yaw, 0});
    Ask<Value>("FaceToCamera()");
    EXPECT_NEAR(player->face().y, face, 0.01);
  }

  // The list holds pairs of button and slot: button 1 gets slot 3 and button 2 gets slot 5. An odd
  // number of entries or a button named twice is refused, and the layout set before stays.
  Ask<Value>("SetPlayerGroundSkillPosList({1, 3, 2, 5})");
  for (const char* bad : {"{1, 3, 2}", "{1, 3, 1, 5}"})
    EXPECT_THAT([&] { Ask<Value>(fmt::format("SetPlayerGroundSkillPosList({})", bad)); },
                test::Raises("skill button"));
  const PlayerSkillManager::Layout kept{{SkillButton{1}, SkillSlot{3}}, {SkillButton{2}, SkillSlot{5}}};
  EXPECT_EQ(PlayerSkillManager::GetInstance().ground, kept);
}

TEST_F(Players, KnowWhetherTheyCanStandWhereTheyAre) {
  const Ref<EntityPlayer> player = Enter();
  // The map has one row at z = 20 that starts at x = 10: land at 10 and water at 11 and 12. Check
  // 1 accepts land and water right beside it, check 2 land alone, check 3 anything on the map, and
  // 4 is no known check.
  test::DrawGround("origin 10 20\n.~~");
  const struct {
    const char* place;
    float x;
    std::vector<bool> answers;  // to the checks from 1 on
  } cases[] = {{"land", 10, {true, true, true, false}},
               {"water beside it", 11, {true, false, true, false}},
               {"open water", 12, {false, false, true, false}},
               {"off the map", 20, {false, false, false, false}}};
  for (const auto& [place, x, answers] : cases) {
    player->position = {x, 0, 20};
    for (size_t i = 0; i < answers.size(); ++i)
      EXPECT_EQ(Ask<bool>(fmt::format("IsCurrPosInMap({})", i + 1)), answers[i]) << place << ' ' << i + 1;
  }
  player->position = {12, 0, 20};
  // From open water at 12 he is sent to the land at 10; the water at 11 is passed over, although
  // check 1 accepts it.
  EXPECT_EQ(Ask<Vector3>("GetAroundCanMove()"), (Vector3{10, 0, 20}));
}

// `visible` alone doesn't hide him, but whatever looks at it meanwhile does, such as a new model.
TEST_F(Players, AreSeenAgainAfterAStateThatHidesThem) {
  const Ref<EntityPlayer> player = Enter();
  Dress(player, Guard);
  // Each change falls between hiding and showing. The first is empty and covers the plain case.
  // SetActor brings another model, which is why the actor is read anew from the player afterwards.
  for (const char* change :
       {"", "player:SetActor(1001)", "player.actorVisible = false player.actorVisible = true",
        "player.show = false player.show = true"}) {
    Run(fmt::format("player = EntityPlayer.Player player.visible = false {}", change));
    Finish();
    Run("player.visible = true");
    EXPECT_TRUE(player->actor->IsVisible()) << change;
  }
}

TEST_F(Players, TellTheirScriptsOfAnotherShape) {
  const Ref<EntityPlayer> player = Enter();
  TakeCalls();
  for (const bool isOn : {true, false}) player->stateManager->SetState(CreatureStateId::Transform, isOn);
  EXPECT_THAT(TakeCalls(), ElementsAre("OnEnterTransform()", "OnLeaveTransform()"));
}

TEST_F(Players, FightAtTheLevelThatTheServerNames) {
  const Ref<EntityPlayer> player = Enter();
  Set(player, "level", uint16_t{12});
  // The level is kept twice, as an attribute and as a battle attribute, and a change from the
  // server must reach both.
  EXPECT_EQ(player->GetBattleAttribute(battle_attri_config::ATTRI_ID_LEVEL), 12);
}

TEST_F(Players, CrashWithTheirGlider) {
  const Ref<EntityPlayer> player = Enter();
  const Ref<SceneObject> glider = SceneObject::Create("fly(Clone)"),
                         interface = SceneObject::Create("UICamera");
  // The glider and the interface are found by their names in the scene, so these must match
  // exactly. He is moved to a fixed place and the interface vanishes at once. After 2 s the glider
  // is gone but the interface still off, and by 2.2 s it is back.
  player->GlideDeath();
  EXPECT_EQ(player->position, (Vector3{850.1f, 1696.29f, 217}));
  EXPECT_FALSE(interface->IsActive());
  Step(2);
  EXPECT_FALSE(glider || interface->IsActive());
  Step(0.2);
  EXPECT_TRUE(interface->IsActive());
}

TEST_F(Players, AreReportedToTheSdk) {
  const Ref<test::RecordingSdk> sdk = SceneObject::Create("sdk")->Add<test::RecordingSdk>();
  const Ref<EntityPlayer> player = Enter();
  player->name = "Ann";
  player->guild_name = "Wolves";
  player->SetLevel(12);
  Run(R"(
    local player = EntityPlayer.Player
    player.vip_level = 3
    player.money_coupons = 500
    player:SetServerInfo('s1', 'Moon')
    player:ShowSDKLog('submit', 'levelUp'))");
  // Numbers go to the SDK as text, and after the event name six empty strings fill up the fixed
  // list of arguments.
  EXPECT_THAT(sdk->TakeCalls(),
              ElementsAre("ShowSDKLog(\"submit\", \"77\", \"Ann\", \"12\", \"3\", \"s1\", \"Moon\", \"500\", "
                          "\"Wolves\", \"levelUp\", \"\", \"\", \"\", \"\", \"\", \"\")"));
}
}  // namespace
}  // namespace world
