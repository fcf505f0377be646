#include "world/billboard/entity_billboard.h"

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "combat/managers/creature_manager_object_pool.h"
#include "combat/move/ride_manager.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/utilities/screen_utils.h"
#include "platform/core/display.h"
#include "platform/types/type_registry.h"
#include "view/camera/camera_test.h"
#include "world/billboard/entity_billboard_manager.h"
#include "world/entity/entity_player.h"

namespace world {
namespace {
using namespace platform;

constexpr float SlotHeight = 2.2f;  // of a model with a capsule of the usual height

// The camera looks along the z axis, and the screen has two pixels for each unit of the UI.
class Billboards : public view::CameraTest {
 protected:
  Billboards() {
    pose.SetPosition({0, SlotHeight, -10});
    pose.SetRotation({});
    camera.GetOwner().Get<Camera>()->fieldOfView = 90;
    Display::Instance().SetResolution(2560, 1440, true, 60);
    ScreenUtils::Instance() = {2560, 1440};
    SceneObject::Create("system")->Add<ACTSystemDriver>();
    for (const char* type : {"EntityCreature", "EntityStatic", "EntityAccount"})
      registry.RegisterEntityType(type, TypeRegistry::Instance().Get(type));
    EntityPlayer::Shared().Player = player;
  }

  template <class T = EntityCreature> T& Make(const char* type = "EntityCreature", Vector3 position = {}) {
    T& made = dynamic_cast<T&>(registry.CreateClientEntity(type, {}));
    made.SetPosition(position);
    return made;
  }
  static ACTActor& MakeModel(Vector3 position) {
    const Ref<ACTActor> model = ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("model"), 0);
    model->actorController->isStatic = true;
    model->SetPosition(position);
    return *model;
  }
  static ACTActor& GiveModel(EntityCreature& creature, Vector3 position = {}) {
    creature.actor = MakeModel(position);
    return *creature.actor;
  }
  EntityBillboard& Bind(const Entity& entity, int32_t type = EntityBillboard::BBT_Npc) {
    const Ref<EntityBillboard> billboard = SceneObject::Create("name")->Add<EntityBillboard>();
    billboard->SetEntityID(entity.id, type);
    return *billboard;
  }
  // After a frame: where it is on the screen, in units of the UI, or "hidden".
  static std::string PlaceOf(const EntityBillboard& billboard) {
    Step();
    const Transform& element = billboard.GetTransform();
    const Vector3 place = element.GetLocalPosition();
    if (element.GetLocalScale() == Vector3::Zero) return place == Vector3{-1000, -1400, 0} ? "hidden" : "?";
    return fmt::format("{:.0f} {:.0f}", place.x, place.y);
  }

  EntityMgr& registry = EntityMgr::Instance();
  EntityPlayer player;
};

TEST_F(Billboards, StandOverTheHeadsThatAreInSight) {
  EntityCreature& wolf = Make();
  wolf.banBeControlled = true;
  ACTActor& model = GiveModel(wolf);
  EntityBillboard& name = Bind(wolf);
  EXPECT_EQ(PlaceOf(name), "640 360");
  const struct {
    const char* where;
    Vector3 place;
    const char* seen;
  } places[] = {{"to the right", {5, 0, 0}, "820 360"},      {"above", {0, 5, 0}, "640 540"},
                {"outside", {18, 0, 0}, "hidden"},           {"far away", {0, 0, 19.9f}, "640 360"},
                {"too far away", {0, 0, 20}, "hidden"},      {"close", {0, 0, -9.9f}, "640 360"},
                {"behind the camera", {0, 0, -11}, "hidden"}};
  for (const auto& [where, place, seen] : places) {
    model.SetPosition(place);
    EXPECT_EQ(PlaceOf(name), seen) << where;
  }
  GiveModel(wolf, {5, 0, 0});
  EXPECT_EQ(PlaceOf(name), "820 360") << "it has another model, and the old one waits for the next wolf";
  wolf.rideManager = CreatureManagerObjectPool::Create<RideManager>(wolf);
  wolf.actor->rideId = MakeModel({0, 5, 0}).ID;
  EXPECT_EQ(PlaceOf(name), "640 540") << "it rides";
  wolf.actor->rideId = 0;
  EXPECT_EQ(PlaceOf(name), "820 360") << "it has dismounted";
}

TEST_F(Billboards, BelongToWhateverHasAPlace) {
  EntityCreature& ghost = Make("EntityCreature", {5, SlotHeight, 0});
  EXPECT_EQ(PlaceOf(Bind(ghost)), "820 360") << "it has no model yet";
  EXPECT_EQ(PlaceOf(Bind(Make("EntityCreature"))), "0 0") << "the origin is no place";
  EXPECT_EQ(PlaceOf(Bind(Make<Entity>("EntityStatic", {0, SlotHeight, 0}))), "640 360");
  EXPECT_EQ(PlaceOf(Bind(Make<Entity>("EntityAccount", {0, SlotHeight, 0}))), "0 0");
}

TEST_F(Billboards, OfMonstersShowWhilePlayersHaveThemOnTheirList) {
  EntityCreature& wolf = Make("EntityCreature", {0, SlotHeight, 0});
  using Type = EntityBillboard;
  for (const int32_t type : {Type::BBT_Normal, Type::BBT_Elite, Type::BBT_Boss}) {
    SCOPED_TRACE(type);
    EntityBillboard& name = Bind(wolf, type);
    EXPECT_EQ(PlaceOf(name), "hidden");
    player.showEntityList.items = {wolf.id};
    EXPECT_EQ(PlaceOf(name), "640 360");
    player.showEntityList.items = {};
    EXPECT_EQ(PlaceOf(name), "hidden");
    player.showEntityList.items = {wolf.id};
    EXPECT_EQ(PlaceOf(name), "640 360") << "though nothing has moved";
    player.showEntityList.items = {};
  }
  for (const int32_t type : {Type::BBT_Npc, Type::BBT_OtherPlayer})
    EXPECT_EQ(PlaceOf(Bind(wolf, type)), "640 360") << type;
}

TEST_F(Billboards, AreBoundAgainAndAgain) {
  const uint32_t wolf = Make("EntityCreature", {0, SlotHeight, 0}).id;
  EntityCreature& bear = Make("EntityCreature", {5, SlotHeight, 0});
  EntityBillboard& name = Bind(bear);
  EXPECT_EQ(PlaceOf(name), "820 360");
  name.SetEntityID(wolf, EntityBillboard::BBT_Npc);
  EXPECT_EQ(PlaceOf(name), "640 360");
  name.SetEntityID(wolf, EntityBillboard::BBT_Boss);
  EXPECT_EQ(PlaceOf(name), "640 360") << "the type comes with the entity";
  name.SetEntityID(0, 0);
  EXPECT_EQ(PlaceOf(name), "hidden");
  name.Show();
  EXPECT_NE(PlaceOf(name), "hidden") << "nobody moves it any more";
  name.SetEntityID(bear.id, EntityBillboard::BBT_Npc);
  EXPECT_EQ(PlaceOf(name), "820 360");

  EntityBillboardManager::GetInstance().OnPlayerLeaveWorld();
  bear.SetPosition({0, SlotHeight, 0});
  EXPECT_EQ(PlaceOf(name), "820 360");
  name.SetEntityID(bear.id, EntityBillboard::BBT_Npc);
  EXPECT_EQ(PlaceOf(name), "640 360");
  registry.DestroyEntity(bear.id);
  EXPECT_EQ(PlaceOf(name), "hidden");
  Destroy(name.GetOwner());
  Step();
}

TEST_F(Billboards, DoNotTrailBehindTheCamera) {
  const EntityBillboard& name = Bind(Make("EntityCreature", {5, 1, 0}));
  manager.ChangeToRotationTargetMotion(target, {.localEulerAngle = {0, 0, 0}, .distance = 10});
  target.SetPosition({5, 0, 0});
  EXPECT_EQ(PlaceOf(name), "640 360") << "the camera has followed its target in the same frame";
}

TEST_F(Billboards, AreLeftAloneWhileNothingMoves) {
  EntityCreature& wolf = Make("EntityCreature", {0, SlotHeight, 0});
  EntityBillboard& name = Bind(wolf);
  EXPECT_EQ(PlaceOf(name), "640 360");
  name.Hide();
  EXPECT_EQ(PlaceOf(name), "hidden");
  name.Show();
  EXPECT_EQ(PlaceOf(name), "640 360");
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"the entity moves",
       [&] {
         wolf.SetPosition({0.001f, SlotHeight, 0});
       }},
      {"the camera moves",
       [&] {
         pose.Move({0.001f, 0, 0});
       }},
      {"it turns",
       [&] {
         pose.Rotate({0, 0.01f, 0});
       }},
      {"the screen has another size", [&] {
         ScreenUtils::Instance() = {2559, 1439};
       }}};
  for (const auto& [what, change] : changes) {
    SCOPED_TRACE(what);
    name.GetTransform().SetLocalPosition({7, 7, 0});
    EXPECT_EQ(PlaceOf(name), "7 7");
    change();
    EXPECT_NE(PlaceOf(name), "7 7");
  }
}
}  // namespace
}  // namespace world
