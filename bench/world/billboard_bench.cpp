#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/update/update_delegates.h"
#include "engine/start/bare_driver.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene.h"
#include "platform/types/type_registry.h"
#include "platform/ui/ui_rect.h"
#include "support/comparison.h"
#include "support/world.h"
#include "view/camera/camera_manager.h"
#include "world/billboard/entity_billboard.h"
#include "world/entity/entity_creature.h"

namespace {
using namespace platform;

constexpr int Count = 200;

// Creatures with their names over them, all in sight.
struct NamedCrowd {
  NamedCrowd() {
    engine::BareDriver::Create();
    SceneObject::Create("system")->Add<ACTSystemDriver>();
    eye.GetOwner().Add<Camera>();
    CameraManager::GetInstance().mainCamera = eye.GetOwner().Add<VornMainCamera>();
    EntityMgr::Instance().RegisterEntityType("NPC", TypeRegistry::Instance().Get("EntityCreature"));
    for (int i = 0; i < Count; ++i) {
      auto& creature = dynamic_cast<EntityCreature&>(EntityMgr::Instance().CreateClientEntity("NPC", {}));
      creature.actor = ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("model"), 0);
      creature.actor->SetPosition({static_cast<float>(i % 20) - 10, 0, static_cast<float>(i / 20) + 10});
      SceneObject& name = *SceneObject::Create("name", container);
      UiRect::Of(name);
      name.Add<EntityBillboard>()->SetEntityID(creature.id, EntityBillboard::BBT_Npc);
    }
    Frame::Step(0);
    caller = Scenes::FindAll<LateUpdateDelegate>().at(0);  // nobody else has late calls here
  }

  // What the names do in each frame.
  void Follow() const { caller->onLateUpdate.RaiseUnguarded(); }

  const bench::World world;
  Transform& eye = SceneObject::Create("MainCamera(Clone)")->GetTransform();
  const Ref<SceneObject> container = SceneObject::Create("container");
  Ref<LateUpdateDelegate> caller;
};

void RestBeforeTheCamera(benchmark::State& state) {
  const NamedCrowd crowd;
  for (auto _ : state) crowd.Follow();
}

void PassTheCamera(benchmark::State& state) {
  const NamedCrowd crowd;
  float step = 0.01f;
  for (auto _ : state) {
    crowd.eye.Move({step = -step, 0, 0});
    crowd.Follow();
  }
}

const bench::Row Billboards({.name = "billboards",
                             .measured = RestBeforeTheCamera,
                             .atMost = 0.5,
                             .baseline = PassTheCamera,
                             .baselineText = "a frame in which the camera moves"});
}  // namespace
