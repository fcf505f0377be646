#include "world/statics/entity_static.h"

#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/scene/cube.h"
#include "platform/scene/scene.h"
#include "platform/types/type_registry.h"
#include "support/assets_test.h"
#include "support/ground.h"
#include "support/near.h"
#include "support/script_test.h"
#include "support/tables.h"
#include "world/entity/game_object_pool_manager.h"
#include "world/statics/static_model.h"

namespace world {
namespace {
using namespace platform;
using test::AssetsTest;
using testing::ElementsAre, testing::IsEmpty;

constexpr int32_t Sword = 1, Shield = 2, Glow = 3, Missing = 4;

// Items on a ground that is 2 m high.
class Statics : public test::ScriptTest {
 protected:
  Statics() {
    RunMain(R"(
      local nothing = function() end
      function CSCALL_CREATE_ENTITY(_, entity)
        item = Recorder('item', 'OnModelLoaded', 'OnEffectModelLoaded', 'OnBounceEnd')
        item.entity = entity
        for _, call in ipairs({'OnEnterWorld', 'OnLeaveWorld', 'OnEnterSpace', '__desctor__', '__release__',
                               '__reuse__'}) do
          item[call] = nothing
        end
        return item
      end)");
    const Ref<SceneObject> land = CreateCube("land");
    land->SetLayer(PhysicsLayerDefine::Instance().LAYER_TERRAIN);
    land->GetTransform().SetLocalScale({100, 4, 100});
    constexpr const char* Slot = R"(, {"name": "slot_billboard", "placement": {"position": [0, 3, 0]}})";
    for (const auto& [name, slot] : {std::pair("Sword", ""), {"Shield", Slot}, {"Glow", ""}}) {
      const std::string text = fmt::format(R"({{"children": [{{"name": "{}"}}{}]}})", name, slot);
      AssetsTest::Put(fmt::format("{}.u", name), BundleWriter().Add(name, "template", text));
    }
    AssetsTest::Start(
        {{"Sword.u"}, {"Shield.u"}, {"Glow.u"}},
        {{"Sword.prefab", {"Sword.u"}}, {"Shield.prefab", {"Shield.u"}}, {"Glow.prefab", {"Glow.u"}}});
    test::SetRows("statics_model",
                  {"<id>1</id><prefab>Sword.prefab</prefab>", "<id>2</id><prefab>Shield.prefab</prefab>",
                   "<id>3</id><prefab>Glow.prefab</prefab>"});
    registry.RegisterEntityType("Item", TypeRegistry::Instance().Get("EntityStatic"));
    Step(0);
  }

  EntityStatic& Drop() { return dynamic_cast<EntityStatic&>(registry.CreateClientEntity("Item", {})); }
  EntityStatic& DropAs(int32_t modelId) {
    EntityStatic& item = Drop();
    item.SetModel(modelId);
    Finish();
    return item;
  }
  // Until all models have come. Their pool starts one in each frame.
  static void Finish() {
    Step(0, 4);
    AssetsTest::Finish();
  }
  // Gives what one sees, by name and place.
  static std::vector<std::string> Look() {
    std::vector<std::string> seen;
    for (const Ref<StaticModel>& model : Scenes::FindAll<StaticModel>()) {
      const Vector3 place = model->GetTransform().GetPosition();
      seen.push_back(fmt::format("{} {:.1f} {:.1f} {:.1f}", model->GetOwner().GetChild(0)->GetName(), place.x,
                                 place.y, place.z));
    }
    return seen;
  }

  EntityMgr& registry = EntityMgr::Instance();
};

TEST_F(Statics, ShowTheModelThatIsWantedLast) {
  EntityStatic& item = Drop();
  item.SetPosition({5, 9, 0});
  item.SetModel(Sword);
  EXPECT_EQ(item.GetTransform(), nullptr);
  item.SetModel(Shield);
  item.SetModel(Sword);
  item.SetEffectModel(Glow);
  Finish();
  EXPECT_THAT(TakeCalls(), ElementsAre("item:OnModelLoaded()", "item:OnEffectModelLoaded()"));
  EXPECT_THAT(Look(), ElementsAre("Sword 5.0 2.0 0.0", "Glow 5.0 2.0 0.0"));
  EXPECT_THAT(item.GetTransform()->GetPosition(), test::IsNear({5, 2, 0}));

  item.SetPosition({6, 3, 1});
  EXPECT_THAT(Look(), ElementsAre("Sword 6.0 2.0 1.0", "Glow 6.0 3.0 1.0"));
  item.SetPosition({600, 3, 1});
  EXPECT_THAT(Look(), ElementsAre("Sword 600.0 3.0 1.0", "Glow 600.0 3.0 1.0")) << "there is no ground";
  EXPECT_THAT(item.GetBillboardSlot()->GetPosition(), test::IsNear({600, 4, 1}));
  item.SetModel(Shield);
  EXPECT_FALSE(item.GetBillboardSlot());
  item.DestroyEffectModel();
  Finish();
  EXPECT_THAT(Look(), ElementsAre("Shield 600.0 3.0 1.0"));
  EXPECT_THAT(item.GetBillboardSlot()->GetPosition(), test::IsNear({600, 6, 1})) << "it has one of its own";
  item.SetModel(Glow);
  item.DestroyModel();
  Finish();
  EXPECT_THAT(Look(), IsEmpty());
  EXPECT_FALSE(item.GetBillboardSlot());
}

// One free place within walls.
constexpr const char* Pit = R"(origin 17 17
#######
#######
#.#####
#######
#######
#######
#######)";

TEST_F(Statics, SeekFreeGroundFromTheInsideOut) {
  EntityStatic& item = Drop();
  const struct {
    int32_t last, index;
    float ring, angle;
  } places[] = {{-1, 0, 0, 0},  {0, 1, 1, 60},      {1, 2, 1, 120},   {5, 6, 1, 360},    {6, 7, 2, 40},
                {81, 82, 6, 5}, {152, 153, 6, 360}, {153, 154, 7, 5}, {224, 225, 7, 360}};
  const auto place = [&](int32_t last) {
    const int32_t index = item.SetTargetPos({20, 7, 20}, last);
    item.PlaceToTargetPos();
    return index;
  };
  for (const auto& [last, index, ring, angle] : places) {
    SCOPED_TRACE(last);
    EXPECT_EQ(place(last), index);
    EXPECT_THAT(item.position, test::IsNear(Vector3{20, 7, 20} + Quaternion::FromEuler({0, 90 - angle, 0}) *
                                                                     Vector3::Forward * (ring * 1.2f)));
  }

  test::DrawGround(Pit);
  EXPECT_EQ(place(0), 10);
  EXPECT_THAT(item.position, test::IsNear({17.745f, 7, 20.821f}, 0.001f));
  for (const auto& [last, index] : {std::pair(10, 201), {200, 202}, {300, 302}}) {
    EXPECT_EQ(place(last), index);
    EXPECT_THAT(TakeLog(), test::Lines("Can not find place to drop item"));
  }
}

TEST_F(Statics, BounceToTheirPlace) {
  EntityStatic& item = DropAs(Sword);
  TakeCalls();
  constexpr float Height = 4;
  const struct {
    const char* name;
    float angle, gravity;
    int frames;
    float rise;
    int32_t lastIndex = 5;
  } throws[] = {{"flat", 60, 10, 20, 0.16f},     {"high", 20, 10, 42, 0.78f},
                {"upright", 0, 10, 1, 0},        {"level", 90, 10, 1, 0},
                {"without weight", 45, 0, 1, 0}, {"where it is", 45, 10, 1, 0, -1},
                {"again", 60, 10, 20, 0.16f}};
  for (const auto& [name, angle, gravity, frames, rise, lastIndex] : throws) {
    SCOPED_TRACE(name);
    item.SetTargetPos({0, Height, 0}, lastIndex);
    item.BounceToTargetPos(angle, gravity);
    int count = 0;
    float highest = Height;
    while (TakeCalls().empty() && ++count < 100) {
      Step(0.02);
      highest = std::max(highest, item.GetTransform()->GetPosition().y);
    }
    EXPECT_EQ(count, frames);
    EXPECT_NEAR(highest, Height + rise, 0.01);
    EXPECT_THAT(Look(), ElementsAre(lastIndex == 5 ? "Sword 1.2 2.0 0.0" : "Sword 0.0 2.0 0.0"));
  }
  item.DestroyModel();
  item.BounceToTargetPos(60, 10);
  EXPECT_THAT(TakeCalls(), ElementsAre("item:OnBounceEnd()")) << "there is nothing that could fly";
}

TEST_F(Statics, EndWhenTheyArePickedUp) {
  const Ref<EntityStatic> item = DropAs(Sword), early = Drop();
  item->SetEffectModel(Glow);
  Finish();
  item->SetTargetPos({0, 4, 0}, 0);
  item->BounceToTargetPos(45, 10);
  item->FlyToEntity();
  EXPECT_EQ(Look().size(), 1u) << "the effect goes at once";
  Step(0.1);
  EXPECT_TRUE(item);
  Step(0.1, 10);
  EXPECT_FALSE(item);
  EXPECT_THAT(Look(), IsEmpty());

  early->FlyToEntity();
  early->SetEffectModel(Glow);
  Finish();
  EXPECT_TRUE(early);
  EXPECT_THAT(Look(), IsEmpty());
  early->SetModel(Sword);
  Finish();
  EXPECT_FALSE(early);
}

TEST_F(Statics, BringTheirModelsBack) {
  const Ref<EntityStatic> item = DropAs(Sword);
  const Ref<SceneObject> model = item->GetTransform()->GetOwner();
  item->InitModelScale(3);
  item->SetTargetPos({0, 4, 0}, 0);
  item->BounceToTargetPos(20, 10);
  item->FlyToEntity();
  item->cacheTag = 7;  // its type has a pool
  registry.DestroyEntity(item->id);
  EXPECT_THAT(Look(), IsEmpty());

  item->OnReuse(50);
  item->SetPosition({3, 2, 0});
  item->SetModel(Sword);
  Step(0.1, 2);
  EXPECT_EQ(&item->GetTransform()->GetOwner(), model.Get());
  EXPECT_EQ(model->GetTransform().GetWorldScale(), Vector3::One);
  Step(0.1, 10);
  EXPECT_THAT(Look(), ElementsAre("Sword 3.0 2.0 0.0"));
  LuaDriver::Instance()->DoString("function item:OnLeaveWorld() error('no') end");
  EXPECT_THAT([&] { item->OnLeaveWorld(); }, test::Raises("no"));
  EXPECT_THAT(Look(), IsEmpty());

  Entity& late = Drop();
  dynamic_cast<EntityStatic&>(late).SetModel(Shield);
  Step();
  registry.DestroyEntity(late.id);
  Finish();
  EXPECT_THAT(Look(), IsEmpty());
  GameObjectPoolManager::GetInstance().Clear();
  EXPECT_FALSE(model);
  DropAs(Shield);
  EXPECT_THAT(Look(), ElementsAre("Shield 0.0 2.0 0.0"));
}

TEST_F(Statics, GetBackWhatAChangeOfSceneHasTaken) {
  const Ref<EntityStatic> item = DropAs(Sword);
  item->SetEffectModel(Glow);
  Finish();
  const auto change = [&] {
    Destroy(Ref(item->GetTransform()->GetOwner()));
    Step();
    registry.OnEnterScene();
  };
  change();
  EXPECT_THAT(Look(), ElementsAre("Glow 0.0 2.0 0.0")) << "that has stayed";
  Finish();
  ASSERT_THAT(Look(), ElementsAre("Glow 0.0 2.0 0.0", "Sword 0.0 2.0 0.0"));

  item->FlyToEntity();
  change();
  Finish();
  EXPECT_FALSE(item) << "it was picked up";
}

TEST_F(Statics, StayWithoutAModelThatCannotBeHad) {
  EntityStatic& item = DropAs(Missing);
  EXPECT_THAT(TakeLog(),
              test::Lines("statics_model id error by 4", "modelId 4 does not have a match modelPath"));
  test::AddRows("statics_model", {"<id>5</id><prefab>Nowhere.prefab</prefab>"});
  item.SetModel(5);
  Finish();
  EXPECT_THAT(TakeLog(), test::Lines("Nowhere.prefab", "Nowhere.prefab load error! "));
  EXPECT_THAT(Look(), IsEmpty());
}

TEST_F(Statics, LendTheirModelsToScripts) {
  LuaDriver::Instance()->DoString(R"(
    pool = GameObjectPoolManager.GetInstance()
    pool:CreateStaticModelGameObject(1, function(model) sword = model end))");
  Finish();
  EXPECT_EQ(Look().size(), 1u);
  LuaDriver::Instance()->DoString("pool:ReleaseStaticModelGameObject(1, sword)");
  EXPECT_THAT(Look(), IsEmpty());
}

// That pool gives only what was brought to it.
TEST_F(Statics, HaveAPoolByTheTypeOfTheItem) {
  DropItemPool pool(*SceneObject::Create("home"));
  const Ref<SceneObject> chest = SceneObject::Create("chest");
  std::vector<Ref<SceneObject>> given;
  const auto take = DropItemPool::Taker::Unowned([&](Ref<SceneObject> model) { given.push_back(model); });
  pool.ReleaseGameObject(9, *chest);
  EXPECT_FALSE(chest->IsActiveInTree());
  pool.CreateGameObject(9, take);
  pool.CreateGameObject(9, take);
  Step();
  EXPECT_THAT(given, ElementsAre(chest));
  EXPECT_TRUE(chest->IsActiveInTree());
  Step();
  EXPECT_THAT(TakeLog(), test::Lines("itemId 9 does not have a match modelPath"));
}
}  // namespace
}  // namespace world
