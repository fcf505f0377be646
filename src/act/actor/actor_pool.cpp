#include "act/actor/actor_pool.h"

#include <fmt/format.h>

#include <utility>

#include "act/actor/act_actor.h"
#include "act/actor/act_actor_loader.h"
#include "act/actor/actor_guest.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "engine/core/update/update_register.h"
#include "engine/core/utilities/camera_carrier.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/scene/scene.h"
#include "resource/pool/animator_proxy.h"

using namespace platform;

namespace {
struct PoolNames : foundation::Names<PoolNames> {
  const std::string ActorPool = Text(11120);
  const std::string UpdateName = Text(11121);
};

// Takes other characters off the model, such as those that follow a person: they have owners of their own.
void FreeCompanions(const SceneObject& model) {
  for (const Ref<SceneObject>& child : model.GetChildren()) {
    if (child && child->Get<ACTActor>()) child->SetParent(nullptr, Keep::World);
  }
}

// Takes the main camera off the model, which it may have followed as a child.
void FreeCamera(const SceneObject& model) {
  const Ref<Transform> camera = ACTSystemDriver::GetInstance()->CameraTransform;
  if (camera && camera->GetOwner().IsWithin(model)) CameraCarrier::TakeOff(camera->GetOwner());
}

Ref<SceneObject> MakeHidden(SceneObject& home) {
  const Ref<SceneObject> hidden = SceneObject::Create(PoolNames::Instance().ActorPool, home);
  hidden->SetActive(false);
  return hidden;
}
}  // namespace

ActorPool::ActorPool(SceneObject& home) : hidden(MakeHidden(home)) {
  UpdateRegister::GetInstance().RegisterUpdate<&ActorPool::Update>(PoolNames::Instance().UpdateName, this);
}

void ActorPool::CreateActorGameObject(int32_t actorId, const Taker& take, bool immediately) {
  if (immediately) {
    Create({actorId, take});
  } else {
    queue.push_back({actorId, take, ++lastNumber});
  }
}

// Serves the next request once the last one has its character, or has waited too long.
void ActorPool::Update() {
  if (current != 0 && EnginePropUtils::Now() - startTime < MostWait) return;
  current = 0;
  if (queue.empty()) return;
  const Request next = std::move(queue.front());
  queue.pop_front();
  current = next.number;
  startTime = EnginePropUtils::Now();
  Create(next);
}

void ActorPool::Create(const Request& request) {
  if (const Ref<ACTActor> actor = TakeIdle(request.actorId)) return Give(request, actor);
  if (ACTActorLoader::IsModelMissing(request.actorId)) {
    if (current == request.number) current = 0;
    return packWaiters.Add(request);
  }
  const auto give = [this, request](Ref<ACTActor> actor) { Give(request, actor); };
  const bool immediately = request.number == 0;
  ACTSystemAdapter::CreateActor(request.actorId, Taker::Of(Ref(this), give), immediately);
}

// A character that nobody wants any more stays in the pool.
void ActorPool::Give(const Request& request, Ref<ACTActor> actor) {
  if (current == request.number) current = 0;
  if (request.take || !actor) return request.take(actor);
  ReleaseActorGameObject(request.actorId, *actor);
}

// Null if no character is idle. Passes over those that somebody has destroyed.
Ref<ACTActor> ActorPool::TakeIdle(int32_t actorId) {
  std::deque<Ref<ACTActor>>& waiting = idle[actorId];
  while (!waiting.empty()) {
    const Ref<ACTActor> actor = waiting.front();
    waiting.pop_front();
    if (!actor) continue;
    SceneObject& object = actor->GetOwner();
    object.SetParent(nullptr, Keep::Local);
    object.MoveToScene(Scenes::Active());
    object.SetActive(true);
    actor->Reset();
    actor->SetEnabled(true);
    return actor;
  }
  return nullptr;
}

// The model moves below `hidden` before anybody hears of it, so that a second call from a listener does
// nothing. A model that is being destroyed cannot move, and is not kept.
void ActorPool::ReleaseActorGameObject(int32_t actorId, ACTActor& actor) {
  SceneObject& object = actor.GetOwner();
  if (object.GetParent() == hidden) return;
  actor.rideController->Part();
  FreeCompanions(object);
  FreeCamera(object);
  object.SetParent(hidden, Keep::World);
  actor.ForgetOwner();
  if (object.GetParent() != hidden) return;
  ACTVisualFXManager::GetInstance().ReleaseACTVisualFx(object);
  while (const Ref<ActorGuest> guest = object.Get<ActorGuest>()) Destroy(guest);
  if (const Ref<AnimatorProxy> proxy = object.Get<AnimatorProxy>()) proxy->Clear();
  object.GetTransform().SetPosition({});
  object.SetName(fmt::to_string(actorId));
  actor.SetEnabled(false);
  idle[actorId].emplace_back(actor);
}

void ActorPool::BeforeLoadScene() {
  queue.clear();
  packWaiters.Clear();
  current = 0;
}

void ActorPool::Clear() {
  idle.clear();
  for (const Ref<SceneObject>& object : hidden->GetChildren()) Destroy(object);
}
