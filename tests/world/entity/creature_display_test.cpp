#include "act/actor/act_actor.h"
#include "act/actor/actor_select_trigger.h"
#include "act/system/act_system_tools.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/system/system_config.h"
#include "platform/render/render_texture.h"
#include "platform/scene/scene.h"
#include "support/near.h"
#include "view/camera/skill_preview_camera.h"
#include "world/entity/creatures_test.h"

namespace world {
namespace {
using namespace platform;
using test::IsNear;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::EndsWith, testing::IsEmpty;

class CreatureDisplay : public CreaturesTest {
 protected:
  static Ref<EntityCreature> MakeWhole(std::string_view type = "Monster", int32_t model = Wolf) {
    const Ref<EntityCreature> creature = Make(type);
    Dress(creature, model);
    TakeCalls();
    return creature;
  }
  static SceneObject& AddEffect(ACTActor& model) {
    SceneObject& effect = *SceneObject::Create("glow", Ref(model.GetOwner()));
    effect.tag = ACTSystemTools::FxTag;
    return effect;
  }
};

// `show` alone hides nothing: it only makes the creature look again.
TEST_F(CreatureDisplay, FollowsStatesAndSettings) {
  const Ref<EntityCreature> wolf = MakeWhole();
  const std::pair<const char*, bool> changes[] = {
      {"visible = false", false}, {"show = false", false},   {"visible = true", false},
      {"show = true", true},      {"show = false", true},    {"visible = false", false},
      {"show = true", false},     {"visible = true", true},  {"actorVisible = false", false},
      {"visible = false", false}, {"visible = true", false}, {"actorVisible = true", true},
  };
  for (const auto& [change, isSeen] : changes) {
    Run(fmt::format("it.{}", change));
    EXPECT_EQ(wolf->actor->IsVisible(), isSeen) << change;
  }
}

TEST_F(CreatureDisplay, AsksOnceForAModelThatItLacks) {
  Make("Monster");
  Run("it.actorVisible = false it.actorVisible = true");
  Finish();
  EXPECT_THAT(TakeLog(), IsEmpty()) << "it shall have none yet";
  Run("it.actorID = 999 for _ = 1, 3 do it.actorVisible = false it.actorVisible = true end");
  Finish();
  EXPECT_THAT(TakeLog(), Contains(HasSubstr("CreateActor error by 999")).Times(1));
}

TEST_F(CreatureDisplay, HidesEffectsWhereADeviceWants) {
  const struct {
    bool isForced;
    std::set<std::string> hidden;
    bool isWanted, isSeen, isSeenOnMount;
  } cases[] = {
      {false, {}, true, true, true},
      {false, {}, false, false, false},
      {false, {"Monster", "Ride"}, true, true, true},
      {true, {"Monster"}, true, false, true},
      {true, {"Ride"}, true, true, false},
      {true, {"Ride"}, false, false, false},
      {true, {"Monster", "Ride"}, true, false, false},
  };
  const Ref<EntityCreature> rider = MakeWhole("Monster", Guard);
  SceneObject& own = AddEffect(*rider->actor);
  const auto show = [&](const auto& wish) {
    own.SetActive(!wish.isSeen);
    ACTActor::Shared() = {.ForceHideFx = wish.isForced, .HideFxType = wish.hidden};
    Run(fmt::format("it:RefreshActorFxShow({})", wish.isWanted));
    EXPECT_EQ(own.IsActive(), wish.isSeen) << &wish - cases;
    EXPECT_EQ(rider->actor->equipController->canEquipFxShow, wish.isWanted);
  };
  for (const auto& wish : cases) show(wish);
  rider->SetRide(Horse, 1);
  Finish();
  const SceneObject& ofMount = AddEffect(*rider->controlActor());
  for (const auto& wish : cases) {
    show(wish);
    EXPECT_EQ(ofMount.IsActive(), wish.isSeenOnMount) << &wish - cases;
  }
}

TEST_F(CreatureDisplay, ScalesByAllThatAsk) {
  const Ref<EntityCreature> wolf = MakeWhole();
  const std::pair<const char*, float> changes[] = {
      {"InitActorScale(1.5)", 1.5f}, {"AddScaleMlp(2)", 3},       {"AddScaleMlp(2)", 6},
      {"AddScaleMlp(1.5)", 6},       {"RemoveScaleMlp(1.5)", 6},  {"RemoveScaleMlp(3)", 6},
      {"RemoveScaleMlp(2)", 3},      {"RemoveScaleMlp(2)", 1.5f},
  };
  for (const auto& [change, scale] : changes) {
    Run(fmt::format("it:{}", change));
    EXPECT_EQ(wolf->actor->GetBody().GetLocalScale(), Vector3::One * scale) << change;
  }
}

TEST_F(CreatureDisplay, HasAnotherSizeInAReskinnedBuild) {
  SystemConfig::Instance().CfgNodeData.Set("VestSetting", R"({"actorScale": {"Monster": "2,1,0.5"}})");
  const std::pair<const char*, Vector3> changes[] = {{"InitActorScale(1.5)", {3, 1.5f, 0.75f}},
                                                     {"UpdateActorScale()", {1.5f, 1.5f, 1.5f}}};
  const Ref<EntityCreature> wolf = MakeWhole();
  for (const auto& [change, scale] : changes) {
    Run(fmt::format("it:{}", change));
    EXPECT_EQ(wolf->actor->GetBody().GetLocalScale(), scale) << change;
  }
  const Ref<EntityCreature> guard = MakeWhole("NPC", Guard);
  Run("it:InitActorScale(1.5)");
  EXPECT_EQ(guard->actor->GetBody().GetLocalScale(), Vector3::One * 1.5f);
}

TEST_F(CreatureDisplay, KeepsItsScaleWhenItsModelComesOrChanges) {
  const Ref<EntityCreature> it = Make("Monster");
  const struct {
    const char* before;
    int32_t model;
    float scale;
  } changes[] = {
      {"it:InitActorScale(1.5)", Wolf, 1.5f},
      {"it:AddScaleMlp(2)", Toad, 3},
      {"function hooks.OnActorLoaded(it) it:InitActorScale(1.25) end", Wolf, 2.5f},
      {"it:RemoveScaleMlp(2)", Toad, 1.25f},
  };
  for (const auto& [before, model, scale] : changes) {
    Run(before);
    Dress(it, model);
    EXPECT_EQ(it->actor->GetBody().GetLocalScale(), Vector3::One * scale) << before;
  }
}

TEST_F(CreatureDisplay, LosesTheShadowWithAModelThatGoesToThePool) {
  const Ref<EntityCreature> wolf = MakeWhole();
  const Ref<ACTActor> model = wolf->actor;
  wolf->canRelease = true;
  Run("it:BecomeShadowTarget(5, true)");
  Step();
  const Transform& shadow = Scenes::Find("ShadowManager")->GetTransform();
  const Vector3 last = shadow.GetPosition();
  Leave(wolf);
  ASSERT_EQ(Take(Wolf), model) << "the next creature gets it";
  model->SetPosition({50, 0, 3});
  Step();
  EXPECT_EQ(shadow.GetPosition(), last);
}

TEST_F(CreatureDisplay, FliesFreely) {
  const Ref<EntityCreature> wolf = MakeWhole();
  wolf->actor->actorController->SetFreeFly(true);
  wolf->actor->SetPosition({});
  Run("it:FlyControl(true, true, 0, 4, 10, 3, 20, -100, 7, 8, 9)");
  EXPECT_EQ(Ask("it.freeFlyRotaRate, it.freeFlyHspeed, it.freeHdeceleration, it.freeFlyVspeed, it.freeFlyG, "
                "it.freeFlyMinH, it.freeFlycx, it.freeFlycy, it.freeFlycz, it.freeFlyEnd"),
            "30 4 10 3 20 -100 7 8 9 true");
  Step(0.1);
  EXPECT_THAT(wolf->actor->GetPosition(), IsNear(Vector3{0, 0.1f, 0.5f}));
  EXPECT_EQ(Ask("it.limitCameraRotation"), "true");
  Run("it:FlyControl(true, true, 10, 0, 0, 0, 0, 0, 0, 0, 0)");
  EXPECT_EQ(Ask("it.limitCameraRotation, it.freeFlyRotaRate"), "false 10");
}

// Some calls need a model, and the others do without.
TEST_F(CreatureDisplay, IsSteeredByScripts) {
  const struct {
    const char* calls;
    const char* withoutModel;
    const char* withModel;
  } cases[] = {
      {"it.actor ~= nil, it.controlActor ~= nil, it:GetGameObject() ~= nil", "false false false",
       "true true true"},
      {"it:GetTransform() ~= nil", "false", "true"},
      {"it:SetGravity(5), it:GetGravity()", "nil 20", "nil 5"},
      {"it:SetActorLayer('UI', false), it:GetActorLayer()", "null reference", "nil UI"},
      {"it:FaceToPosition({x = 5, y = 9, z = 0}), it.face.y", "nil 0", "nil 45"},
      {"it:GetBoneByName('slot_camera') ~= nil, it:GetBoneByName('wing') ~= nil", "false false",
       "true false"},
      {"it:GetCameraTransform() == it:GetBoneByName('slot_camera')", "true", "true"},
      {"it:IsMoving(), it:IsOnAir(), it:GetGroundHigh()", "false false 0", "false false 0"},
      {"it:SetReady(true)", "null reference", ""},
      {"it:PauseTo(3)", "null reference", ""},
      {"it:IdleToReady()", "null reference", ""},
      {"it:ReadyToIdle()", "null reference", ""},
      {"it:SetActorControllerEnabled(false)", "null reference", ""},
      {"it:SetActorSortingOrder(3)", "", ""},
      {"it:PackUpWeapon(1)", "", ""},
      {"it:PlayAction(1)", "", ""},
      {"it:PlayActionByName('idle')", "", ""},
      {"it:SetApplyRootMotion(true)", "", ""},
      {"it:ReturnReady()", "", ""},
      {"it:SetUpdateFaceEnabled(false)", "", ""},
      {"it:SetHideSkin(true)", "", ""},
      {"it:SetCanGuardShow(false), it:SetCanWingShow(false), it:SetCanManteauShow(false)", "nil nil",
       "nil nil"},
      {"it:RefreshEquipFlowShow(false), it:SetGuardFollowDis(2), it:SetGuardFollowFrame(2)", "nil nil",
       "nil nil"},
      {"it:AddEquip(1, 0, 0, 0, 0, 0), it:SetCurCloth(1, 0, 0, 0, 0, 0), it:ResetDefaultEquip(1)", "nil nil",
       "nil nil"},
  };
  const Ref<EntityCreature> wolf = Make("Monster");
  for (const auto& [calls, answer, _] : cases) EXPECT_THAT(Ask(calls), EndsWith(answer)) << calls;
  Dress(wolf, Wolf);
  const ACTActor& model = *wolf->actor;
  for (const auto& [calls, _, answer] : cases) EXPECT_EQ(Ask(calls), answer) << calls;
  EXPECT_EQ(model.fxSortingOrder, 3);
  EXPECT_TRUE(model.equipController->IsPackedUp());
}

TEST_F(CreatureDisplay, RunsIntoOthersOnItsLayer) {
  for (const char* type : {"Monster", "Fabao"}) {
    const Ref<EntityCreature> creature = MakeWhole(type);
    const SceneObject& model = creature->actor->GetOwner();
    const Ref<SceneObject> part = SceneObject::Create("part", Ref(creature->actor->GetOwner()));
    creature->defaultLayer = "Monster";
    Run("it.collidable = false");
    EXPECT_EQ(Ask("it:GetActorLayer()"), PhysicsLayerDefine::Instance().Ghost);
    Run("it.collidable = true");
    EXPECT_EQ(Ask("it:GetActorLayer()"), "Monster");
    EXPECT_EQ(part->GetLayer() == model.GetLayer(), type == std::string_view("Fabao"));
  }
}

TEST_F(CreatureDisplay, IsTouched) {
  const Ref<EntityCreature> wolf = MakeWhole();
  Run("it:SetSelectTrigger() it:SetSelectTrigger()");
  const Ref<ActorSelectTrigger> trigger = wolf->actor->GetOwner().Get<ActorSelectTrigger>();
  trigger->OnMouseButtonUp();
  EXPECT_THAT(TakeCalls(), ElementsAre("OnTouchEntity()"));
  trigger->id = wolf->id + 1;
  trigger->OnMouseButtonUp();
  EXPECT_THAT(TakeCalls(), IsEmpty());

  trigger->id = wolf->id;
  Leave(wolf);
  TakeCalls();
  if (trigger) trigger->OnMouseButtonUp();
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(CreatureDisplay, IsShownByTheCameraThatItGetsLast) {
  const Ref<EntityCreature> wolf = MakeWhole();
  const Ref<Camera> eye = SceneObject::Create("eye")->Add<Camera>();
  LuaDriver::Instance()->GetState().Globals().Set("eye", eye->GetTransform());
  Run("it:SetSkillPreviewCamera(nil) it:SetSkillPreviewCameraArgs(9, 0, 0, 0)");
  Run("it:SetSkillPreviewCamera(eye) it:SetSkillPreviewCamera(eye) it:SetSkillPreviewCameraArgs(5, 0, 0, 0)");
  wolf->actor->SetPosition({7, 0, 0});
  Step();
  EXPECT_THAT(eye->GetTransform().GetPosition(), IsNear({7, 1, -5}));
  EXPECT_EQ(eye->GetOwner().GetAllInChildren<SkillPreviewCamera>().size(), 1u);
}

TEST_F(CreatureDisplay, ShowsItsHeadToTheCameraThatItGotFirst) {
  const Ref<Camera> eye = SceneObject::Create("eye")->Add<Camera>();
  LuaDriver::Instance()->GetState().Globals().Set("eye", eye->GetTransform());
  LuaDriver::Instance()->GetState().Globals().Set("other", SceneObject::Create("other")->GetTransform());
  const auto distanceTo = [&](const EntityCreature& creature) {
    Step();
    return Distance(eye->GetTransform().GetPosition(), creature.actor->GetPosition() + Vector3::Up);
  };
  const Ref<EntityCreature> wolf = MakeWhole();
  Run("wolf = it wolf:SetHeadPreviewCameraArgs(9, 0, 0, 0, 1, 0) wolf:SetHeadPreviewCamera(eye)");
  const Ref<EntityCreature> toad = MakeWhole("Monster", Toad);
  Step();
  toad->actor->SetPosition({50, 0, 0});
  Run("it:SetHeadPreviewCamera(eye) it:SetHeadPreviewCameraArgs(5, 0, 0, 0, 1, 0)");
  EXPECT_NEAR(distanceTo(*toad), 5, 1e-3f);
  Run("wolf:SetHeadPreviewCamera(other) wolf:SetHeadPreviewCameraArgs(6, 0, 0, 0, 1, 0)");
  EXPECT_NEAR(distanceTo(*wolf), 6, 1e-3f);
}

TEST_F(CreatureDisplay, CarriesTheMusic) {
  const Ref<EntityCreature> wolf = MakeWhole();
  const Ref<SceneObject> slot = SceneObject::Create("music");
  slot->GetTransform().SetPosition({5, 5, 5});
  LuaDriver::Instance()->GetState().Globals().Set("slot", slot->GetTransform());
  Run("it:SetBMGSlot(nil) it:RecordBGMSlot(slot) it:SetBMGSlot(nil)");
  EXPECT_EQ(slot->GetParent(), Ref(wolf->actor->GetOwner()));
  EXPECT_EQ(slot->GetTransform().GetLocalPosition(), Vector3());
}

TEST_F(CreatureDisplay, HasItsPictureTaken) {
  const Ref<EntityCreature> wolf = Make("Monster");
  RenderTexture& drawn = *RenderTexture::Create(320, 180);
  wolf->name = "Ann";
  const Ref<RenderTexture> first = wolf->previews.GetHeadPicture(drawn);
  EXPECT_EQ(first->name, "HeadPicture_Ann");
  wolf->name = "Bo";
  EXPECT_EQ(wolf->previews.GetHeadPicture(drawn), first);
  EXPECT_EQ(first->name, "HeadPicture_Bo");
  Leave(wolf);
  Step();
  EXPECT_FALSE(first);
}

class NpcIcons : public CreatureDisplay {
 protected:
  // The names of the signs that stand in the scene.
  static std::vector<std::string> Look() {
    Finish();
    std::vector<std::string> signs;
    for (const char* name : {"Signpost(Clone)", "Arch(Clone)"}) {
      if (Scenes::Find(name)) signs.emplace_back(name);
    }
    return signs;
  }

  const Ref<EntityCreature> npc = Make("Monster");
};

TEST_F(NpcIcons, StandWhereTheNpcIsWhenTheyCome) {
  Run("it:ShowNPCIcon('Scenery/Signpost.prefab', {x = 0, y = 3, z = 0})");
  npc->position = {5, 1, 0};
  EXPECT_THAT(Look(), ElementsAre("Signpost(Clone)"));
  EXPECT_EQ(Scenes::Find("Signpost(Clone)")->GetTransform().GetPosition(), (Vector3{5, 4, 0}));
}

TEST_F(NpcIcons, ComeBackAfterAChangeOfScene) {
  Run("it:ShowNPCIcon('Scenery/Signpost.prefab', {x = 0, y = 3, z = 0})");
  Look();
  Destroy(Scenes::Find("Signpost(Clone)"));
  Registry().OnEnterScene();
  EXPECT_THAT(Look(), ElementsAre("Signpost(Clone)"));
  Run("it:HideNPCIcon()");
  Registry().OnEnterScene();
  EXPECT_THAT(Look(), IsEmpty());
}

TEST_F(NpcIcons, CountOnlyAsTheNewestWish) {
  const std::string post = "it:ShowNPCIcon('Scenery/Signpost.prefab', {x = 0, y = 3, z = 0}) ",
                    arch = "it:ShowNPCIcon('Scenery/Arch.prefab', {x = 0, y = 3, z = 0}) ";
  const std::pair<std::string, std::vector<std::string>> cases[] = {
      {post + arch, {"Arch(Clone)"}},
      {post, {"Signpost(Clone)"}},
      {arch + "it:HideNPCIcon()", {}},
      {arch + post + arch, {"Arch(Clone)"}},
      {post + "VornWorld.DestroyEntity(it.id)", {}},
  };
  for (const auto& [script, seen] : cases) {
    Run(script);
    EXPECT_EQ(Look(), seen) << script;
  }
}
}  // namespace
}  // namespace world
