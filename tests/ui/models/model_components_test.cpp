#include <string>
#include <vector>

#include "act/act_test.h"
#include "platform/animation/animator.h"
#include "platform/controls/panel_test.h"
#include "platform/physics/character_capsule.h"
#include "platform/render/particle_renderer.h"
#include "platform/scene/layers.h"
#include "platform/scene/scene.h"
#include "support/assets_test.h"
#include "support/near.h"
#include "support/run_case.h"
#include "support/script_test.h"
#include "ui/models/equip_model_component.h"
#include "ui/widgets/particle_scaler.h"

namespace {
using namespace platform;
using test::IsNear, test::Lines;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;
using Assets = test::AssetsTest;

// A part of a panel, which scripts know as `part`, and models of animals to show there.
struct ModelsInPanels : PanelIn<act::ActTest> {
  ModelsInPanels() {
    test::ScriptTest::RunMain("Hear('OnShown')");
    std::vector<Assets::Asset> assets;
    std::vector<Assets::Bundle> bundles;
    for (const std::string name : {"Wolf", "Owl", "Stone", "Walk"}) {
      bundles.push_back({name + ".u"});
      assets.push_back({name, {name + ".u"}});
    }
    Assets::Start(bundles, assets);
    Assets::Put("Walk.u", BundleWriter().Add("Walk", "controller", "{}"));
    Assets::Put("Stone.u", BundleWriter().Add("Stone", "template", "{}"));
    for (const std::string name : {"Wolf", "Owl"}) {
      Assets::Put(name + ".u", BundleWriter().Add(name, "template", R"({
          "components": [{"type": "CharacterCapsule"}, {"type": "Animator"}],
          "children": [{"name": "root", "placement": {"angles": [0, 90, 0]}, "children": [
            {"name": "breath", "active": false, "components": [{"type": "ParticleRenderer"}]}]}]})"));
    }
    Assets::GetInstance("Owl")->SetParent(shelf, Keep::Local);  // the next one comes at once
  }

  // A part of 200 x 300, whose lower left corner is the middle of the panel.
  void AddPart(std::string_view type) {
    DestroyNow(part);
    part = SceneObject::Create("part", panel);
    UiRect::Of(*part).SetPivot({0, 0});
    UiRect::Of(*part).SetSize({200, 300});
    LuaDriver::Instance()->GetState().Globals().Set("part", part->Add(type));
  }
  static std::string Run(std::string_view script) {
    return test::RunCase(LuaDriver::Instance()->GetState(), script);
  }
  // The models that are anywhere but on the shelf.
  std::vector<std::string> ListModels() const {
    Assets::Finish();
    std::vector<std::string> names;
    for (const Ref<CharacterCapsule>& body : Scenes::FindAll<CharacterCapsule>()) {
      if (!body->GetOwner().IsWithin(*shelf)) names.push_back(body->GetOwner().GetName());
    }
    return names;
  }
  // What the part shows, once it is there.
  SceneObject& Load(std::string_view script) const {
    EXPECT_EQ(Run(script), "");
    Assets::Finish();
    return *part->GetChild(0);
  }

  const Ref<SceneObject> shelf = SceneObject::Create("shelf");
  Ref<SceneObject> part;
};

TEST_F(ModelsInPanels, AreTheNewestThatWereAskedFor) {
  const struct {
    std::vector<std::string> wishes;
    std::string_view end;
    std::vector<std::string> shown, heard;
  } Cases[] = {
      {{"Wolf"}, "", {"Wolf(Clone)"}, {"OnShown(Wolf(Clone))"}},
      {{"Wolf", "Owl"}, "", {"Owl(Clone)"}, {"OnShown(Owl(Clone))"}},
      {{"Wolf", ""}, "", {"Wolf(Clone)"}, {"OnShown(nil)", "OnShown(Wolf(Clone))"}},
      {{"Wolf"}, "cleared", {}, {}},
      {{"Wolf"}, "destroyed", {}, {}},
  };
  for (const auto& [wishes, end, shown, heard] : Cases) {
    SCOPED_TRACE(fmt::format("{} {}", fmt::join(wishes, ", "), end));
    AddPart("PathModelComponent");
    for (const std::string& wish : wishes)
      Run(fmt::format("part:LoadModel('{}', function(model) OnShown(model and model.name) end)", wish));
    if (end == "cleared") Run("part:ClearModelGameObject()");
    if (end == "destroyed") Destroy(part);
    EXPECT_EQ(ListModels(), shown);
    EXPECT_EQ(test::ScriptTest::TakeCalls(), heard);
  }
}

TEST_F(ModelsInPanels, StayWhereTheNextOneIsMissing) {
  AddPart("PathModelComponent");
  const Ref<SceneObject> wolf = Load("part:LoadModel('Wolf')");
  EXPECT_EQ(&Load("part:LoadModel('Lost', OnShown)"), wolf.Get());
  EXPECT_THAT(TakeLog(), testing::Contains(testing::HasSubstr("CreateActor modelName:Lost is null")));
  EXPECT_THAT(test::ScriptTest::TakeCalls(), IsEmpty());
  EXPECT_EQ(&Load("part:LoadModel(nil, OnShown)"), wolf.Get());
  EXPECT_THAT(test::ScriptTest::TakeCalls(), ElementsAre("OnShown(nil)"));
  Run("part:ClearModelGameObject()");
  EXPECT_THAT(ListModels(), IsEmpty());
}

TEST_F(ModelsInPanels, BecomeAPartOfThePanel) {
  AddPart("PathModelComponent");
  part->SetLayer(Layers::NumberOf("UI"));
  SceneObject& wolf =
      Load("part:SetStartSetting({x=1, y=2, z=3}, {x=0, y=90, z=0}, 40) part:LoadModel('Wolf')");
  Run("part:SetStartSetting({x=0, y=0, z=0}, {x=0, y=0, z=0}, 1)");  // for the next one
  EXPECT_EQ(wolf.GetTransform().GetLocalPosition(), Vector3(1, 2, 3));
  EXPECT_EQ(wolf.GetTransform().GetLocalEulerAngles(), Vector3(0, 90, 0));
  EXPECT_EQ(wolf.GetTransform().GetLocalScale(), Vector3::One * 40);
  EXPECT_TRUE(wolf.Get<SortOrderedRenderAgent>());
  EXPECT_FALSE(wolf.Get<CharacterCapsule>()->IsEnabled());
  const SceneObject& breath = *wolf.FindChild("root/breath");
  EXPECT_TRUE(breath.Get<ParticleScaler>());
  EXPECT_EQ(Layers::NameOf(breath.GetLayer()), "UI");

  part->SetLayer(Layers::NumberOf("TransparentFX"));  // the panel is closed
  EXPECT_EQ(Layers::NameOf(Load("part:LoadModel('Owl')").FindChild("root/breath")->GetLayer()),
            "TransparentFX");
}

TEST_F(ModelsInPanels, TurnWithTheFinger) {
  panel.SetActive(false);
  AddPart("PathModelComponent");
  const Ref<SceneObject> wolf = Load("part:LoadModel('Wolf')");
  panel.SetActive(true);
  const Quaternion tilted = Quaternion::FromEuler({30, 0, 50});
  wolf->GetTransform().SetLocalRotation(tilted);
  Press(*part, {0.1f, 0.1f}, 1);
  const auto drag = [&] {
    MoveTo(*part, {0.9f, 0.1f}, 1);
    Press(*part, {0.5f, 0.5f});
    MoveTo(*part, {0.6f, 0.9f});  // begins the drag
    MoveTo(*part, {0.75f, 0.1f});
    MoveTo(*part, {0.2f, 0.1f}, 1);  // belongs to the drag before
    Release();
  };
  Run("part:SetDragable(false)");
  drag();
  EXPECT_EQ(wolf->GetTransform().GetLocalRotation(), tilted);
  Run("part:SetDragable(true)");
  drag();
  EXPECT_THAT(wolf->GetTransform().GetLocalRotation(), IsNear(tilted * Quaternion::FromEuler({0, -30, 0})))
      << "30 units to the right";
  Destroy(wolf);
  drag();
}

TEST_F(ModelsInPanels, HaveTheirPlaceInTheOrderAndTheirEffectsAboveThat) {
  SortOrderedRenderAgent::Shared().refreshByPanels = false;
  panel.Add<SortOrderedRenderAgent>();
  AddPart("PathModelComponent");
  SceneObject::Create("eye")->Add<Camera>()->isMain = true;  // without one no effect is seen
  loader.templates["Glow"] = SceneObject::CreateTemplate("Glow");
  loader.templates["Glow"]->Add<ParticleRenderer>();
  SceneObject& wolf = Load("part:LoadModel('Wolf')");
  EXPECT_EQ(wolf.Get<SortOrderedRenderAgent>()->order, 1);
  Run("part:PlayFx('Glow', {x=1, y=2, z=3}, 1)");
  ASSERT_THAT(loader.made, SizeIs(1));
  EXPECT_EQ(loader.made[0]->Get<ParticleRenderer>()->sortingOrder, 2);
  EXPECT_THAT(loader.made[0]->GetTransform().GetPosition(),
              IsNear(wolf.GetTransform().GetPosition() + Vector3{1, 2, 3}));
}

struct EquipmentInPanels : ModelsInPanels {
  static constexpr int32_t Wolf = 1, Owl = 2, Stone = 3, Lost = 4;

  EquipmentInPanels() {
    ACTSerializableData data;
    for (const auto& [id, name] : {std::pair(Wolf, "Wolf"), {Owl, "Owl"}, {Stone, "Stone"}}) {
      const auto record = std::make_shared<ACTDataEquipment>();
      record->PrefabPath = fmt::format("Assets/Resources/{}", name);
      data.EquipmentDict.Add(id, record);
    }
    Driver().SystemData.InitBySerializableData(std::move(data));
    AddPart("EquipModelComponent");
  }
};

TEST_F(EquipmentInPanels, IsLoadedOnceForEachNewId) {
  const Ref<SceneObject> wolf = Load("part:LoadEquipModel(1, 'Walk')");
  EXPECT_EQ(wolf->Get<Animator>()->GetController()->name, "Walk");
  EXPECT_EQ(&Load("part:LoadEquipModel(1, '')"), wolf.Get());
  Run("part:ClearModelGameObject()");
  EXPECT_TRUE(Load("part:LoadEquipModel(1, '')").GetName() == "Wolf(Clone)") << "it was forgotten";

  Run("part:LoadEquipModel(4, '')");
  EXPECT_THAT(TakeLog(), Lines("LoadEquip数据配置错误 actorID = 4"));
  EXPECT_THAT(ListModels(), IsEmpty());
}

TEST_F(EquipmentInPanels, SpinsIfThatIsWantedBeforeItComes) {
  const auto angleAfter = [&](const SceneObject& piece, float seconds) {
    Step(seconds);
    return piece.FindChild("root")->GetTransform().GetEulerAngles();
  };
  const SceneObject& wolf = Load("part:LoadEquipModel(1, '')");
  Run("part:SetSelfRotate(true)");
  EXPECT_THAT(angleAfter(wolf, 1), IsNear({0, 270, 0}));

  const SceneObject& owl = Load("part:LoadEquipModel(2, '')");
  const float start = angleAfter(owl, 0).z;
  EXPECT_THAT(angleAfter(owl, 0.9f), IsNear({0, 270, start + 90}, 0.01f));

  Load("part:LoadEquipModel(3, '')");
  EXPECT_THAT(TakeLog(), Lines("模型Stone(Clone)缺少root节点"));
}

TEST_F(EquipmentInPanels, LeavesAndComesBackToWhereItWas) {
  Transform& place = part->GetTransform();
  const Vector3 home = place.GetLocalPosition();
  Run("part:Hide()");
  EXPECT_EQ(place.GetLocalPosition(), Vector3(-4000, -4000, 0));
  place.SetLocalPosition({5, 5, 5});
  Run("part:Show()");
  EXPECT_EQ(place.GetLocalPosition(), home);
}

TEST_F(EquipmentInPanels, CannotLeaveBeforeItHasShown) {
  panel.SetActive(false);
  AddPart("EquipModelComponent");
  Run("part:Hide() part:Show()");
  EXPECT_EQ(part->GetTransform().GetLocalPosition(), Vector3());
  Run("part:Hide()");
  panel.SetActive(true);
  EXPECT_EQ(part->GetTransform().GetLocalPosition(), Vector3());
}
}  // namespace
