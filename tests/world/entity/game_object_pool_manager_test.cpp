/*
 * Checks the pool that keeps idle actors by record id and hands them to scripts. A script asks
 * with an id and a callback, and gets an actor, or nil if none can be had, either at once or in a
 * later step. Leaving a scene and clearing the pool both destroy the idle actors.
 */
#include "world/entity/game_object_pool_manager.h"

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "platform/scene/scene.h"
#include "support/script_test.h"

namespace world {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class GameObjectPools : public test::ScriptTest {
 protected:
  GameObjectPools() { SceneObject::Create("system")->Add<ACTSystemDriver>(); }

  // Makes an actor and gives it straight to the pool under its record, where it waits for a
  // request.
  static Ref<ACTActor> PutIn(int32_t record) {
    const Ref<SceneObject> model = SceneObject::Create("wolf");
    const Ref<ACTActor> actor = ACTSystemDriver::actorManager().CreateActor(*model, record);
    GameObjectPoolManager::GetInstance().ReleaseActorGameObject(record, *actor);
    return actor;
  }
};

TEST_F(GameObjectPools, ServeScripts) {
  RunMain(R"(
    pool = GameObjectPoolManager.GetInstance()
    function Ask(id, immediately)
      pool:CreateActorGameObject(id, function(actor) Record('got', id, actor ~= nil) end, immediately)
    end
    function LeaveScene() pool:BeforeLoadScene() end
    function Pause() pool:Clear() end)");
  LuaDriver& scripts = *LuaDriver::Instance();
  const auto ask = [&](int32_t id, bool immediately) { scripts.CallFunction("Ask", id, immediately); };
  PutIn(7);
  PutIn(7);
  ask(7, true);
  ask(8, true);
  EXPECT_THAT(TakeCalls(), ElementsAre("got(7, true)", "got(8, false)"));
  EXPECT_THAT(TakeLog(), test::Lines("LoadActor数据配置错误 actorID = 8"));
  // The second of the two actors is used here. Not asking for it immediately puts the callback off
  // to the next step.
  ask(7, false);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("got(7, true)"));

  // Both functions destroy the idle actor, but they treat the waiting request differently:
  // BeforeLoadScene drops it without an answer, while Clear keeps it, and it fails later because
  // no actor is left.
  for (const char* function : {"LeaveScene", "Pause"}) {
    const Ref<ACTActor> idle = PutIn(7);
    ask(7, false);
    scripts.CallFunction(function);
    EXPECT_FALSE(idle) << function;
  }
  Step(FrameSeconds, 3);
  EXPECT_THAT(TakeCalls(), ElementsAre("got(7, false)")) << "who waited during the pause alone is told";
  EXPECT_THAT(TakeLog(), test::Lines("LoadActor数据配置错误 actorID = 7"));
}

TEST_F(GameObjectPools, OutliveTheScene) {
  const Ref<ACTActor> idle = PutIn(7);
  Scenes::Unload(Scenes::Active());
  Step();
  EXPECT_TRUE(idle);
}
}  // namespace
}  // namespace world
