#include "world/statics/entity_static.h"

#include <cmath>
#include <iterator>
#include <utility>

#include "engine/core/constants/physics_layer_define.h"
#include "foundation/log/logger_helper.h"
#include "platform/math/scalar.h"
#include "platform/physics/physics.h"
#include "scene/path/find_path_manager.h"
#include "world/entity/game_object_pool_manager.h"
#include "world/statics/static_model.h"

using namespace platform;

namespace {
constexpr const char* BillboardSlot = "slot_billboard";
constexpr float BillboardHeight = 1;  // metres, for a model that has no such slot

// The ray that seeks the ground, in metres.
constexpr float RayHeight = 100, RayLength = 120;

// How many places each ring around a drop point has. All further rings are like the last one.
constexpr int32_t RingSizes[] = {6, 9, 12, 18, 36, 72};
constexpr float RingDistance = 1.2f;  // metres
constexpr int32_t LastIndex = 200;

// The places are counted from 1; 0 is the drop point itself.
Vector3 PlaceAround(Vector3 dropPoint, int32_t index) {
  if (index <= 0) return dropPoint;
  size_t inner = 0;
  while (inner < std::size(RingSizes) - 1 && index > RingSizes[inner]) index -= RingSizes[inner++];
  const int32_t size = RingSizes[inner];
  const int32_t ring = static_cast<int32_t>(inner) + 1 + (index - 1) / size, slot = (index - 1) % size + 1;
  const float angle = ToRadians(static_cast<float>(slot * (360 / size)));
  return dropPoint + Vector3{std::cos(angle), 0, std::sin(angle)} * (static_cast<float>(ring) * RingDistance);
}
}  // namespace

void EntityStatic::Show(Shown& shown, int32_t modelId) {
  if (modelId == shown.modelId) return;
  Drop(shown);
  shown.modelId = modelId;
  if (modelId == 0) return;
  // A model that comes when the entity is gone goes back to its pool by itself.
  const auto take = [this, &shown, modelId](Ref<SceneObject> object) { OnArrived(shown, modelId, *object); };
  GameObjectPoolManager::GetInstance().CreateStaticModelGameObject(
      modelId, StaticModelPool::Taker::Of(Ref(this), take));
}

// The same model may come twice, if another was wanted in between.
void EntityStatic::OnArrived(Shown& shown, int32_t modelId, SceneObject& object) {
  if (!isInWorld || shown.modelId != modelId || shown.model)
    return GameObjectPoolManager::GetInstance().ReleaseStaticModelGameObject(modelId, object);
  shown.model = object.Get<StaticModel>();
  object.GetTransform().SetPosition(position);
  (this->*shown.onLoaded)();
}

// Lets the model go, also while it is still on its way.
void EntityStatic::Drop(Shown& shown) {
  if (shown.model)
    GameObjectPoolManager::GetInstance().ReleaseStaticModelGameObject(shown.modelId, shown.model->GetOwner());
  shown.model = nullptr;
  shown.modelId = 0;
}

void EntityStatic::OnModelLoaded() {
  InitBillboardSlot();
  FixPosition();
  if (isPickedUp) FlyToEntity();
  CallLuaSelfFunction("OnModelLoaded");
}

void EntityStatic::OnEffectModelLoaded() {
  CallLuaSelfFunction("OnEffectModelLoaded");
  if (isPickedUp) DestroyEffectModel();
}

void EntityStatic::InitModelScale(float scale) {
  if (thing.model) thing.model->GetTransform().SetLocalScale({scale, scale, scale});
}

// Only the model goes down to the ground, and not its effect.
void EntityStatic::SetPosition(Vector3 newPosition) {
  position = newPosition;
  if (thing.model) {
    thing.model->GetTransform().SetPosition(newPosition);
    FixPosition();
  }
  if (effect.model) effect.model->GetTransform().SetPosition(newPosition);
}

Transform* EntityStatic::GetTransform() const { return thing.model ? &thing.model->GetTransform() : nullptr; }

void EntityStatic::InitBillboardSlot() {
  SceneObject& object = thing.model->GetOwner();
  Ref<SceneObject> slot = object.FindChild(BillboardSlot);
  if (!slot) {
    slot = SceneObject::Create(BillboardSlot, object);
    slot->GetTransform().SetLocalPosition({0, BillboardHeight, 0});
  }
  billboardSlot = slot->GetTransform();
}

void EntityStatic::FixPosition() {
  Transform* const transform = GetTransform();
  if (!transform) return;
  const Ray down{position + Vector3::Up * RayHeight, -Vector3::Up};
  const LayerMask ground = Layers::Bit(PhysicsLayerDefine::Instance().LAYER_TERRAIN);
  const std::optional<Hit> hit = Physics::CastRay(down, RayLength, ground);
  if (!hit) return;
  transform->SetPosition(hit->point);
  position = hit->point;
}

int32_t EntityStatic::SetTargetPos(Vector3 dropPoint, int32_t lastIndex) {
  startPos = dropPoint;
  for (int32_t index = lastIndex + 1;; ++index) {
    targetPos = PlaceAround(dropPoint, index);
    if (FindPathManager::GetInstance().CheckCurrPointIsCanMove(targetPos.x, targetPos.z, false)) return index;
    if (index < LastIndex) continue;
    LoggerHelper::Error("Can not find place to drop item");
    return index + 1;
  }
}

void EntityStatic::BounceToTargetPos(float angle, float gravity) {
  position = startPos;
  if (!thing.model) return OnBounceEnd();
  thing.model->Bounce(startPos, targetPos, Action<>::Of<&EntityStatic::OnBounceEnd>(this), angle, gravity);
}

void EntityStatic::OnBounceEnd() {
  PlaceToTargetPos();
  CallLuaSelfFunction("OnBounceEnd");
}

void EntityStatic::FlyToEntity() {
  isPickedUp = true;
  if (thing.model) thing.model->FlyToEntity(id);
  if (effect.model) DestroyEffectModel();
}

// The models go even if the script fails.
void EntityStatic::OnLeaveWorld() {
  try {
    EntityLuaBase::OnLeaveWorld();
  } catch (...) {
    DropAll();
    throw;
  }
  DropAll();
}

void EntityStatic::OnRelease() {
  EntityLuaBase::OnRelease();
  DropAll();
}

// What arrives while a scene changes may lose its models with the old one.
void EntityStatic::OnEnterSpace() {
  EntityLuaBase::OnEnterSpace();
  for (Shown* const shown : {&thing, &effect}) {
    if (shown->model.HasLost()) Show(*shown, std::exchange(shown->modelId, 0));
  }
}

void EntityStatic::DropAll() {
  DestroyModel();
  DestroyEffectModel();
  isPickedUp = false;
}
