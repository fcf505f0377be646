#include "world/entity/projection_manager.h"

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "combat/state/state_manager.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/physics/physics.h"
#include "platform/scene/cube.h"
#include "platform/scene/scene.h"
#include "platform/types/type_registry.h"
#include "support/assets_test.h"
#include "view/camera/camera_test.h"
#include "world/entity/entity_creature.h"

namespace world {
namespace {
using namespace platform;
using test::AssetsTest;
using testing::ElementsAre, testing::IsEmpty;

constexpr float Ground = 2;

// The ground is 2 m high. The camera looks at the origin, where creatures are until they are told otherwise.
class BlobShadows : public view::CameraTest {
 protected:
  BlobShadows() {
    pose.SetPosition({0, 0, -10});
    ACTLayerUtils::Init();
    SceneObject::Create("system")->Add<ACTSystemDriver>();
    const Ref<SceneObject> land = CreateCube("land");
    land->SetLayer(ACTLayerUtils::Instance().Terrain);
    land->GetTransform().SetLocalScale({100, 2 * Ground, 100});
    AssetsTest::Put("Spot.u", BundleWriter().Add("Spot", "template", "{}"));
    AssetsTest::Start({{"Spot.u"}}, {{"Characters/Shadow/Projection.prefab", {"Spot.u"}}});
  }

  // Puts the creature's model at that height above the ground, where it stays.
  static void Stand(EntityCreature& creature, float height) {
    if (!creature.actor) {
      creature.actor = ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("model"), 0);
      creature.actor->ToGround();
      creature.actor->actorController->isStatic = true;
    }
    creature.actor->SetPosition({1, Ground + height, 3});
  }
  void Start() {
    shadows().OnPlayerEnterWorld();
    AssetsTest::Finish();
    shadows().Run();
  }
  static ProjectionManager& shadows() { return ProjectionManager::GetInstance(); }

  // Plays a frame, and gives the shadows that one sees then.
  static std::vector<std::string> Look() {
    Step();
    std::vector<std::string> seen;
    for (const Ref<SceneObject>& spot : Scenes::Find("ProjectionRoot")->GetChildren()) {
      const Vector3 place = spot->GetTransform().GetPosition(), scale = spot->GetTransform().GetLocalScale();
      if (place.x == -1000) continue;
      seen.push_back(fmt::format("{:.3g} {:.3g} {:.3g}, {:.3g} {:.3g} {:.3g}", place.x, place.y, place.z,
                                 scale.x, scale.y, scale.z));
    }
    return seen;
  }
  static int CountSpots() { return Scenes::Find("ProjectionRoot")->GetChildCount() - 1; }
};

TEST_F(BlobShadows, ShrinkWithTheHeight) {
  Start();
  EntityCreature wolf;
  shadows().OnCreatureEnterWorld(wolf);
  const std::pair<float, const char*> cases[] = {{0, "1 1 1"}, {2, "0.6 0.6 1"},  {4.99f, "0.002 0.002 1"},
                                                 {5, ""},      {-1, "0.8 0.8 1"}, {-5, ""}};
  for (const auto& [height, scale] : cases) {
    SCOPED_TRACE(height);
    Stand(wolf, height);
    if (scale[0] == 0) {
      EXPECT_THAT(Look(), IsEmpty());
    } else {
      EXPECT_THAT(Look(), ElementsAre(fmt::format("1 2.03 3, {}", scale)));
    }
  }
  const int64_t casts = Physics::CountCasts();
  Step(FrameSeconds, 40);
  EXPECT_EQ(Physics::CountCasts(), casts);
}

TEST_F(BlobShadows, AreHiddenWhereNobodyNeedsThem) {
  Start();
  EntityCreature wolf;
  Stand(wolf, 0);
  shadows().OnCreatureEnterWorld(wolf);
  const struct {
    const char* where;
    Vector3 place;
    size_t seen;
  } places[] = {{"left", {-30, 0, 0}, 0},
                {"right", {30, 0, 0}, 0},
                {"below", {0, -20, 0}, 0},
                {"behind", {0, 0, -20}, 0},
                {"above", {0, 20, 0}, 1}};
  for (const auto& [where, place, seen] : places) {
    wolf.position = place;
    EXPECT_EQ(Look().size(), seen) << where;
  }
  wolf.showProjection = false;
  EXPECT_THAT(Look(), IsEmpty());
  wolf.showProjection = true;
  EXPECT_EQ(Look().size(), 1u);
  wolf.actor->SetVisible(false);
  EXPECT_THAT(Look(), IsEmpty());
  wolf.actor->SetVisible(true);
  EXPECT_EQ(Look().size(), 1u);
  DestroyNow(wolf.actor->GetOwner());
  EXPECT_THAT(Look(), IsEmpty());
  Stand(wolf, 0);
  EXPECT_EQ(Look().size(), 1u);
  manager.mainCamera = nullptr;
  EXPECT_THAT(Look(), IsEmpty());
  manager.mainCamera = camera;

  StateManager states;
  states.SetState(CreatureStateId::Death, true);
  EntityCreature ghost;
  ghost.stateManager = states;
  Stand(ghost, 0);
  shadows().OnCreatureEnterWorld(ghost);
  EXPECT_EQ(Look().size(), 1u);
  EXPECT_EQ(CountSpots(), 2) << "a dead one keeps its own";
}

TEST_F(BlobShadows, ComeAndGoWithTheirCreatures) {
  EntityMgr::Instance().RegisterEntityType("Monster", TypeRegistry::Instance().Get("EntityCreature"));
  const auto make = [] {
    auto& monster = dynamic_cast<EntityCreature&>(EntityMgr::Instance().CreateClientEntity("Monster", {}));
    Stand(monster, 0);
    return Ref(monster);
  };
  const Ref<EntityCreature> first = make();
  shadows().OnPlayerEnterWorld();
  shadows().Run();
  EXPECT_THAT(Look(), IsEmpty());
  AssetsTest::Finish();
  EXPECT_EQ(Look().size(), 1u) << "it has waited for the spot";

  shadows().Stop();
  const Ref<EntityCreature> second = make();
  EXPECT_THAT(Look(), IsEmpty());
  shadows().Run();
  EXPECT_EQ(Look().size(), 2u);
  shadows().OnCreatureEnterWorld(*second);
  EXPECT_EQ(CountSpots(), 2);
  EntityMgr::Instance().DestroyEntity(first->id);
  EXPECT_EQ(Look().size(), 1u);

  camera.GetOwner().Persist();
  Scenes::Unload(Scenes::Active());
  Step();
  EXPECT_EQ(CountSpots(), 2) << "they outlive the scene";
}
}  // namespace
}  // namespace world
