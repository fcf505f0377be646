#include "world/entity/model_scale.h"

#include <algorithm>

#include "act/actor/act_actor.h"
#include "resource/reskin/vest_manager.h"
#include "world/entity/entity_creature.h"

using platform::Vector3;

// A size that nobody has changed is the model's own.
void ModelScale::OnActorLoaded() {
  if (!factors.empty()) return Update();
  if (own != 1) Init(own);
}

void ModelScale::Init(float scale) {
  own = scale;
  if (!creature.actor) return;
  creature.actor->GetBody().SetLocalScale(VestManager::GetScale(creature.entityType) * scale);
}

void ModelScale::AddFactor(float factor) {
  if (factor == own) return;
  factors.push_back(factor);
  Update();
}

void ModelScale::RemoveFactor(float factor) {
  if (factor == own) return;
  const auto found = std::ranges::find(factors, factor);
  if (found != factors.end()) factors.erase(found);
  Update();
}

void ModelScale::Reset() {
  own = 1;
  factors.clear();
}

void ModelScale::Update() const {
  float scale = own;
  for (const float factor : factors) scale *= factor;
  if (creature.actor) creature.actor->GetBody().SetLocalScale(Vector3::One * scale);
}
