/*
 * Enters the same scene three times and checks that a change of scene leaves alive what the game
 * goes on with, and leaves nothing else behind. Before each visit the camera is hung on a pooled
 * actor under an effect, so the change meets objects that belong together but must not share one
 * fate. Afterwards the interface and the camera must exist, the scene must hold its own root
 * alone, and the asset reference counts must equal those of the visit before.
 */
#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "engine/core/utilities/camera_carrier.h"
#include "engine/start/start_up_test.h"
#include "loader/screens/progress_bar.h"
#include "lua/driver/lua_driver.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/object_pool.h"
#include "scene/loading/scene_mgr.h"
#include "view/camera/camera_manager.h"
#include "world/entity/game_object_pool_manager.h"

namespace {
using namespace platform;
using testing::IsEmpty;

class SceneChanges : public test::StartUpTest {
 protected:
  ~SceneChanges() override { EXPECT_THAT(TakeLog(), IsEmpty()); }

  void Enter(const SceneSetting& setting) {
    bool stands = false;
    SceneMgr::Instance().LoadScene(setting, Action<>::Unowned([&] { stands = true; }));
    // A failed ASSERT leaves this helper only, and the calling test goes on. The second that
    // follows gives the scene time to settle before anything is counted.
    ASSERT_TRUE(RunUntil([&] { return stands; }));
    Run(1);
  }
  // A model from the pool, under an effect.
  Ref<ACTActor> MakeGuard() {
    Ref<ACTActor> guard;
    const auto take = [&](Ref<ACTActor> actor) { guard = actor; };
    GameObjectPoolManager::GetInstance().CreateActorGameObject(1, ActorPool::Taker::Unowned(take), false);
    // The pool hands the actor over through the callback, possibly some steps later, so the effect
    // has to wait until the reference is set.
    EXPECT_TRUE(RunUntil([&] { return bool(guard); }));
    ACTVisualFXManager::GetInstance().PlayACTVisualFX(1, guard);
    Run(1);
    return guard;
  }
};

TEST_F(SceneChanges, LeaveAllWithWhichTheGameGoesOn) {
  Boot();
  ASSERT_TRUE(RunUntil([] { return bool(LuaDriver::Instance()); }));
  LuaDriver::Instance()->GetState().RunChunk("require('controls').Show()");
  CameraManager& cameras = CameraManager::GetInstance();
  cameras.SetFollowingTarget(nullptr);
  ASSERT_TRUE(RunUntil([&] { return cameras.mainCamera && Scenes::Find("UIRoot"); }));
  // Fetched once before the first visit, so the check in the loop asks whether this very object
  // has survived and not whether there is a new one.
  const Ref<SceneObject> interface = Scenes::Find("UIRoot");

  std::map<std::string, int32_t> held;
  for (const char* visit : {"first", "second", "third"}) {
    SCOPED_TRACE(visit);
    // The camera goes with what carries it, and comes again.
    CameraCarrier::Hang(cameras.mainCamera->GetOwner(), MakeGuard()->GetOwner());
    ProgressBar::Instance()->ShowLoading(false);
    Enter(SceneSetting("1000"));
    EXPECT_GT(ProgressBar::Instance()->CurrentLoadValue, 0.9f);
    EXPECT_TRUE(interface && cameras.mainCamera);
    EXPECT_EQ(Scenes::Active().GetRoots().size(), 1u) << "the scene's own object";
    // The exchange stores the new counts and returns the old ones. On the first visit the old ones
    // are empty and there is nothing to compare; the second is compared with the first, and the
    // third with the second.
    const auto before = std::exchange(held, AssetStatus::GetAssetReferenceCountDict());
    EXPECT_TRUE(before.empty() || before == held) << "something was left behind";
  }
}
}  // namespace
