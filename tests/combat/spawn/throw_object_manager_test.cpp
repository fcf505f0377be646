/*
 * Throws objects from the wolf and follows them until they end, by time, by an obstacle or by a
 * script. The table row makes an object cast skill 1 after 300 ms and skill 2 at its end, so the
 * numbers said tell how far it got. When it ends it is hidden first, and it leaves the world a
 * little later.
 */
#include "combat/spawn/throw_object_manager.h"

#include "combat/data/columns_test.h"
#include "combat/spawn/spawner.h"
#include "combat/spawn/spawns_test.h"
#include "combat/spawn/throw_object_data.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/world/vorn_world.h"
#include "platform/core/clock.h"
#include "platform/physics/box_collider.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::HasSubstr;

// The wolf throws objects to the east, from so many metres ahead of it.
class ThrownObjects : public SpawnsTest {
 protected:
  // A power of two is exact in binary, so adding up frames brings no rounding error.
  static constexpr float Frame = 1 / 64.0f;

  ThrownObjects() {
    Dress(wolf, Wolf);
    wolf->TeleportClient({});
    wolf->SetRotation(Quaternion::Look({1, 0, 0}));
    wolf->clientCamp = 2;
    // 1000 is a speed of 10 m/s and 900 a time in ms, so an undisturbed object flies 9 m. The data
    // is cleared afterwards so that this row is read and not an older one.
    test::SetRows("throw_object",
                  {"<id>5</id><speed>1000</speed><total_time>900</total_time><spells>1,2</spells>"
                   "<time_effect>300:1</time_effect><touch_effect>2</touch_effect>"
                   "<delay_time>100</delay_time>"});
    CombatLogicObjectPool::ClearAllData();
  }

  Ref<EntityCreature> Throw(float distance) const {
    Spawner::ThrowObject(5, {distance, 0, 0}, *wolf);
    return Last();
  }
  static Ref<SceneObject> Put(float distance, int layer) {
    const Ref<SceneObject> box = SceneObject::Create("box");
    box->SetLayer(layer);
    // The box is 1 m thick and its position is its centre, so half a metre more puts the near face
    // at the given distance.
    box->GetTransform().SetPosition({distance + 0.5f, 0, 0});
    box->Add<BoxCollider>()->SetSize({1, 4, 4});
    return box;
  }
};

TEST_F(ThrownObjects, HaveARowOfTheirTable) {
  using Data = ThrowObjectData;
  ExpectColumns<Data, &Data::id, &Data::speed, &Data::totalTime, &Data::timeEffect, &Data::touchEffect,
                &Data::delType, &Data::touchCondition, &Data::modelId, &Data::spells, &Data::delay_time>(
      "throw_object", {});
}

TEST_F(ThrownObjects, KnowAllWhenTheyEnterTheWorld) {
  // The hook records the fields before it calls the fixture's own hook, which sets the model. So
  // they must be filled in before the object enters the world.
  Run(R"(
    local enter = hooks.OnEnterWorld
    function hooks.OnEnterWorld(it)
      local face = ('%.1f'):format(it.spawnEntityFace.x)
      Record('comes', it.spawnObjectId, it.castEntityId, it.clientCamp, it.position.x, face)
      enter(it)
      Record('has its model', it.actor ~= nil)
    end)");
  TakeCalls();
  const Ref<EntityCreature> shard = Throw(3);
  EXPECT_THAT(shard->actor->GetForward(), test::IsNear({1, 0, 0}));
  EXPECT_THAT(TakeCalls(), testing::IsSupersetOf({fmt::format("comes(5, {}, 2, 3, 1.0)", wolf->id),
                                                  std::string("has its model(true)")}));
}

// Each object gets the manager and the model of the one before.
TEST_F(ThrownObjects, FlyUntilSomethingEndsThem) {
  const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
  const int wall = layers.LAYER_WALL, hill = layers.LAYER_TERRAIN, any = 0;
  // Walls and hills are seen 1.5 m ahead: 9.2 - 1.5 - 1.2 leaves a way of 6.5 m. Other things end
  // the flight only when touched, 0.25 m before their face, hence 6.2 - 0.25 - 1.2 = 4.75. An end
  // before 300 ms, or 3 m, leaves out skill 1. Under half the time scale the object covers half
  // the way, as its lifetime does not slow down.
  const struct {
    const char* what;
    float start, obstacle;
    int layer;
    float way;
    const char* said;
    float timeScale = 1;
  } cases[] = {
      {"its time is up", 1.2f, 99, any, 9, "1 2"},
      {"its time is up, though it flies slowly", 1.2f, 99, any, 4.5f, "1 2", 0.5f},
      {"a wall is in its way", 1.2f, 9.2f, wall, 6.5f, "1 2"},
      {"a hill is in its way", 1.2f, 9.2f, hill, 6.5f, "1 2"},
      {"a wall is too near to be seen", 1.2f, 2.2f, wall, 0.75f, "2"},
      {"it touches something", 1.2f, 6.2f, any, 4.75f, "1 2"},
      {"it meets whoever throws it", 0, 99, any, 0, "2"},
  };
  for (const auto& [what, start, obstacle, layer, way, said, timeScale] : cases) {
    SCOPED_TRACE(what);
    const Ref<SceneObject> box = Put(obstacle, layer);
    const Ref<EntityCreature> shard = Throw(start);
    TakeSaid();
    Clock::SetTimeScale(timeScale);
    for (int frame = 0; frame < 100 && !IsHidden(shard); ++frame) Step(Frame);
    Clock::SetTimeScale(1);
    // At 10 m/s two frames of 1/64 s are 0.3125 m, rounded up here.
    constexpr float TwoFrames = 0.32f;
    EXPECT_NEAR(shard->actor->GetPosition().x, start + way, TwoFrames);
    // It was thrown at height 0 but flies 1 m above that.
    EXPECT_EQ(shard->actor->GetPosition().y, 1);
    // These frames come after the hiding, so a second cast of skill 2 would be heard here.
    Step(Frame, 2);
    EXPECT_EQ(TakeSaid(), said) << "its end comes once";
    Step(Tick);
    EXPECT_FALSE(shard);
    Destroy(box);
  }
}

TEST_F(ThrownObjects, MayEndThemselves) {
  for (const int32_t last : {1, 2}) {
    const Ref<EntityCreature> shard = Throw(1.2f);
    // The object is destroyed in the middle of its own cast, once in flight by skill 1 and once at
    // its end by skill 2.
    Run(fmt::format("local id = {} answers = {{[{}] = function() LuaFacade.DestroyEntity(id) end}}",
                    shard->id, last));
    Step(Tick, 6);
    EXPECT_FALSE(shard) << last;
  }
}

// The client makes none, and those that others make end at once.
TEST_F(ThrownObjects, AndTrapsWithoutAReadableRowAreGoneAtOnce) {
  // Row 7 exists for traps but has a key that is no number, and for thrown objects there is no row
  // 7.
  test::SetRows("trap", {"<id>7</id><trigger_self>x:1</trigger_self>"});
  const size_t count = VornWorld::EntityIDs().items.size();
  Spawner::ThrowObject(7, {}, *wolf);
  Spawner::LayTrap(7, {}, *wolf);
  EXPECT_EQ(VornWorld::EntityIDs().items.size(), count);
  EXPECT_THAT(TakeProblems(),
              ElementsAre(HasSubstr("ThrowObjectData init error:7"), HasSubstr("ThrowObjectData Key Error:7"),
                          HasSubstr("TrapData init error:7"), HasSubstr("trap 7: ")));
  for (const char* type : {"ThrowObject", "Trap"}) {
    // These spawns are made without Spawner, so they enter the world with no usable row and must
    // remove themselves.
    const Ref<EntityCreature> spawn = Make(type);
    Step(Tick, 2);
    EXPECT_FALSE(spawn) << type;
  }
  EXPECT_EQ(TakeProblems().size(), 4u);
}
}  // namespace
}  // namespace combat
