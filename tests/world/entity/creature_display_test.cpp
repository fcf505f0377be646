#include "act/actor/act_actor.h"
#include "act/actor/actor_select_trigger.h"
#include "act/system/act_system_tools.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/render/render_texture.h"
#include "platform/scene/scene.h"
#include "support/assets_test.h"
#include "support/near.h"
#include "view/camera/skill_preview_camera.h"
#include "world/entity/scripted_creatures_test.h"

namespace world {
namespace {
using namespace platform;
using test::AssetsTest, test::IsNear;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::EndsWith, testing::IsEmpty;

class CreatureDisplay : public ScriptedCreaturesTest {
 protected:
  static SceneObject& AddEffect(ACTActor& model) {
    SceneObject& effect = *SceneObject::Create("glow", Ref(model.GetOwner()));
    effect.tag = ACTSystemTools::FxTag;
    return effect;
  }
};

// `show` alone hides nothing: it only makes the creature look again.
TEST_F(CreatureDisplay, FollowsStatesAndSettings) {
  const ACTActor& model = GiveModel(Make());
  const std::pair<const char*, bool> changes[] = {
      {"visible = false", false}, {"show = false", false},   {"visible = true", false},
      {"show = true", true},      {"show = false", true},    {"visible = false", false},
      {"show = true", false},     {"visible = true", true},  {"actorVisible = false", false},
      {"visible = false", false}, {"visible = true", false}, {"actorVisible = true", true},
  };
  for (const auto& [change, isSeen] : changes) {
    Run(fmt::format("it.{}", change));
    EXPECT_EQ(model.IsVisible(), isSeen) << change;
  }
}

TEST_F(CreatureDisplay, AsksOnceForAModelThatItLacks) {
  AssetsTest::Start({}, {});
  Make();
  Run("it.actorVisible = false it.actorVisible = true");
  AssetsTest::Finish();
  EXPECT_THAT(TakeLog(), IsEmpty()) << "it shall have none yet";
  Run("it.actorID = 999 for _ = 1, 3 do it.actorVisible = false it.actorVisible = true end");
  AssetsTest::Finish();
  EXPECT_THAT(TakeLog(), Contains(HasSubstr("CreateActor error by 999")).Times(1));
}

TEST_F(CreatureDisplay, HidesEffectsOfSomeTypesWhereADeviceWants) {
  EntityCreature& wolf = Make("Monster");
  const SceneObject& effect = AddEffect(GiveModel(wolf));
  ACTActor::Switches& switches = ACTActor::Shared();
  const struct {
    bool isForced;
    const char* type;
    bool isWanted, isSeen;
  } cases[] = {{false, "Monster", true, true},
               {true, "Monster", true, false},
               {true, "NPC", true, true},
               {true, "NPC", false, false},
               {false, "NPC", false, false}};
  for (const auto& [isForced, type, isWanted, isSeen] : cases) {
    switches = {.ForceHideFx = isForced, .HideFxType = {type}};
    Run(fmt::format("it:RefreshActorFxShow({})", isWanted));
    EXPECT_EQ(effect.IsActive(), isSeen) << isForced << type << isWanted;
    EXPECT_EQ(wolf.actor->equipController->canEquipFxShow, isWanted);
  }
}

TEST_F(CreatureDisplay, ScalesByAllThatAsk) {
  const ACTActor& model = GiveModel(Make());
  const std::pair<const char*, float> changes[] = {
      {"InitActorScale(1.5)", 1.5f}, {"AddScaleMlp(2)", 3},       {"AddScaleMlp(2)", 6},
      {"AddScaleMlp(1.5)", 6},       {"RemoveScaleMlp(1.5)", 6},  {"RemoveScaleMlp(3)", 6},
      {"RemoveScaleMlp(2)", 3},      {"RemoveScaleMlp(2)", 1.5f},
  };
  for (const auto& [change, scale] : changes) {
    Run(fmt::format("it:{}", change));
    EXPECT_EQ(model.GetBody().GetLocalScale(), Vector3::One * scale) << change;
  }
}

TEST_F(CreatureDisplay, FliesFreely) {
  const ACTActor& model = GiveModel(Make());
  model.actorController->SetFreeFly(true);
  Run("it:FlyControl(true, true, 0, 4, 10, 3, 20, -100, 7, 8, 9)");
  EXPECT_EQ(Ask("it.freeFlyRotaRate, it.freeFlyHspeed, it.freeHdeceleration, it.freeFlyVspeed, it.freeFlyG, "
                "it.freeFlyMinH, it.freeFlycx, it.freeFlycy, it.freeFlycz, it.freeFlyEnd"),
            "30 4 10 3 20 -100 7 8 9 true");
  Step(0.1);
  EXPECT_THAT(model.GetPosition(), IsNear(Vector3{0, 0.1f, 0.5f}));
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
  EntityCreature& wolf = Make();
  for (const auto& [calls, answer, _] : cases) EXPECT_THAT(Ask(calls), EndsWith(answer)) << calls;
  const ACTActor& model = GiveModel(wolf);
  for (const auto& [calls, _, answer] : cases) EXPECT_EQ(Ask(calls), answer) << calls;
  EXPECT_EQ(model.fxSortingOrder, 3);
  EXPECT_TRUE(model.equipController->IsPackedUp());
}

TEST_F(CreatureDisplay, RunsIntoOthersOnItsLayer) {
  for (const char* type : {"Monster", "Fabao"}) {
    EntityCreature& creature = Make(type);
    const ACTActor& model = GiveModel(creature);
    const Ref<SceneObject> part = SceneObject::Create("part", Ref(model.GetOwner()));
    creature.defaultLayer = "Monster";
    Run("it.collidable = false");
    EXPECT_EQ(Ask("it:GetActorLayer()"), PhysicsLayerDefine::Instance().Ghost);
    Run("it.collidable = true");
    EXPECT_EQ(Ask("it:GetActorLayer()"), "Monster");
    EXPECT_EQ(part->GetLayer() == model.GetOwner().GetLayer(), type == std::string_view("Fabao"));
  }
}

TEST_F(CreatureDisplay, IsTouched) {
  EntityCreature& wolf = Make();
  const ACTActor& model = GiveModel(wolf);
  Run("it:SetSelectTrigger() it:SetSelectTrigger()");
  const Ref<ActorSelectTrigger> trigger = model.GetOwner().Get<ActorSelectTrigger>();
  trigger->OnMouseButtonUp();
  EXPECT_THAT(TakeCalls(), ElementsAre("Monster:OnTouchEntity()"));
  trigger->id = wolf.id + 1;
  trigger->OnMouseButtonUp();
  EXPECT_THAT(TakeCalls(), IsEmpty());

  trigger->id = wolf.id;
  EntityMgr::Instance().DestroyEntity(wolf.id);
  TakeCalls();
  if (trigger) trigger->OnMouseButtonUp();
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(CreatureDisplay, IsShownByTheCameraThatItGetsLast) {
  const ACTActor& model = GiveModel(Make());
  const Ref<Camera> eye = SceneObject::Create("eye")->Add<Camera>();
  LuaDriver::Instance()->GetState().Globals().Set("eye", eye->GetTransform());
  Run("it:SetSkillPreviewCamera(nil) it:SetSkillPreviewCameraArgs(9, 0, 0, 0)");
  Run("it:SetSkillPreviewCamera(eye) it:SetSkillPreviewCamera(eye) it:SetSkillPreviewCameraArgs(5, 0, 0, 0)");
  model.GetBody().SetPosition({7, 0, 0});
  Step();
  EXPECT_THAT(eye->GetTransform().GetPosition(), IsNear({7, 1, -5}));
  EXPECT_EQ(eye->GetOwner().GetAllInChildren<SkillPreviewCamera>().size(), 1u);
}

TEST_F(CreatureDisplay, CarriesTheMusic) {
  const ACTActor& model = GiveModel(Make());
  const Ref<SceneObject> slot = SceneObject::Create("music");
  slot->GetTransform().SetPosition({5, 5, 5});
  LuaDriver::Instance()->GetState().Globals().Set("slot", slot->GetTransform());
  Run("it:SetBMGSlot(nil) it:RecordBGMSlot(slot) it:SetBMGSlot(nil)");
  EXPECT_EQ(slot->GetParent(), Ref(model.GetOwner()));
  EXPECT_EQ(slot->GetTransform().GetLocalPosition(), Vector3());
}

TEST_F(CreatureDisplay, HasItsPictureTaken) {
  EntityCreature& wolf = Make();
  RenderTexture& drawn = *RenderTexture::Create(320, 180);
  wolf.name = "Ann";
  const Ref<RenderTexture> first = wolf.previews.GetHeadPicture(drawn);
  EXPECT_EQ(first->name, "HeadPicture_Ann");
  wolf.name = "Bo";
  EXPECT_EQ(wolf.previews.GetHeadPicture(drawn), first);
  EXPECT_EQ(first->name, "HeadPicture_Bo");
  EntityMgr::Instance().DestroyEntity(wolf.id);
  Step();
  EXPECT_FALSE(first);
}

class NpcIcons : public CreatureDisplay {
 protected:
  NpcIcons() {
    for (const std::string name : {"Question", "Shop"})
      AssetsTest::Put(name + ".u", BundleWriter().Add(name, "template", "{}"));
    AssetsTest::Start({{"Question.u"}, {"Shop.u"}},
                      {{"Question.prefab", {"Question.u"}}, {"Shop.prefab", {"Shop.u"}}});
    ObjectPool::Instance().GetResMapping =
        decltype(ObjectPool::GetResMapping)::Unowned([](std::string_view path) { return std::string(path); });
  }
  // The names of the signs that stand in the scene.
  static std::vector<std::string> Look() {
    AssetsTest::Finish();
    std::vector<std::string> signs;
    for (const char* name : {"Question(Clone)", "Shop(Clone)"}) {
      if (Scenes::Find(name)) signs.emplace_back(name);
    }
    return signs;
  }

  EntityCreature& npc = Make();
};

TEST_F(NpcIcons, StandWhereTheNpcIsWhenTheyCome) {
  Run("it:ShowNPCIcon('Question.prefab', {x = 0, y = 3, z = 0})");
  npc.position = {5, 1, 0};
  EXPECT_THAT(Look(), ElementsAre("Question(Clone)"));
  EXPECT_EQ(Scenes::Find("Question(Clone)")->GetTransform().GetPosition(), (Vector3{5, 4, 0}));
}

TEST_F(NpcIcons, CountOnlyAsTheNewestWish) {
  const std::string question = "it:ShowNPCIcon('Question.prefab', {x = 0, y = 3, z = 0}) ",
                    shop = "it:ShowNPCIcon('Shop.prefab', {x = 0, y = 3, z = 0}) ";
  const std::pair<std::string, std::vector<std::string>> cases[] = {
      {question + shop, {"Shop(Clone)"}},
      {question, {"Question(Clone)"}},
      {shop + "it:HideNPCIcon()", {}},
      {shop + question + shop, {"Shop(Clone)"}},
      {question + "VornWorld.DestroyEntity(it.id)", {}},
  };
  for (const auto& [script, seen] : cases) {
    Run(script);
    EXPECT_EQ(Look(), seen) << script;
  }
}
}  // namespace
}  // namespace world
