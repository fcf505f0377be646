#include "combat/spawn/throw_object_manager.h"

#include "act/actor/act_actor.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_manager.h"
#include "combat/spawn/throw_object_data.h"
#include "config/lookups/units.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/physics/physics.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
struct ThrowObjectNames : foundation::Names<ThrowObjectNames> {
  const std::string update = Text(11109);
};
}  // namespace

void ThrowObjectManager::SetOwner(EntityCreature& creature) {
  SpawnManager::SetOwner(creature);
  data = CombatLogicObjectPool::GetThrowObjectData(creature.spawnObjectId);
  if (!data) return Vanish(0);
  TakeOff();
  StartLooping(ThrowObjectNames::Instance().update);
}

void ThrowObjectManager::Release() {
  SpawnManager::Release();
  data = nullptr;
  hasTouched = false;
}

// A wall ahead ends the flight shortly before it. The object touches one that is too near for that.
void ThrowObjectManager::TakeOff() {
  constexpr float Height = 1, Ahead = 1.5f;  // metres
  const float seconds = static_cast<float>(data->totalTime) / config::MsPerSecond;
  speed = static_cast<float>(data->speed) / config::CmPerMetre;
  endTime = startTime + seconds;

  ACTActor& model = *owner->actor;
  model.actorController->SetControllerEnabled(false);
  model.onTriggerEnterCall = Action<Ref<Collider>>::Of<&ThrowObjectManager::OnTouch>(this);
  const Vector3 start = model.GetPosition() + Vector3::Up * Height, way = owner->spawnEntityFace;
  model.SetPosition(start);

  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  const LayerMask ground = Layers::Bit(layers.Terrain) | Layers::Bit(layers.Wall);
  if (const auto wall = Physics::CastRay({start + way * Ahead, way}, speed * seconds, ground))
    endTime = startTime + wall->distance / speed;
}

void ThrowObjectManager::Update() {
  const Ref<ACTActor> model = owner->actor;
  if (!model) return;
  const float seconds = EnginePropUtils::Instance().deltaTime;
  model->SetPosition(model->GetPosition() + owner->spawnEntityFace * (speed * seconds));

  const std::shared_ptr<const ThrowObjectData> row = data;  // which a cast may take from it
  if (!CastDue(row->timeEffect)) return;
  if (!hasTouched && endTime >= EnginePropUtils::Now()) return;
  isLooping = false;
  if (Cast(row->touchEffect)) Vanish(row->delay_time);
}

void ThrowObjectManager::PlaySkill(int32_t slot, uint32_t targetId) {
  owner->skillManager->PlaySkillByPos(SkillSlot{slot}, targetId);
}
