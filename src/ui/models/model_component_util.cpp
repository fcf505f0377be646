#include "ui/models/model_component_util.h"

#include "platform/core/singleton.h"
#include "platform/render/particle_renderer.h"
#include "platform/scene/layers.h"
#include "ui/controls/pieces/children_components_pool.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "ui/widgets/particle_scaler.h"

using namespace platform;

void ModelComponentUtil::ChangeUIModelParam(SceneObject& go) {
  ChangeGameObjectLayer(go);
  AddParticleScale(go);
  SortOrderedRenderAgent::ReorderAll();
}

void ModelComponentUtil::ChangeGameObjectLayer(SceneObject& parent) {
  constexpr bool WithChildren = true;
  parent.SetLayer(Layers::NumberOf("UI"), WithChildren);
}

void ModelComponentUtil::AddParticleScale(SceneObject& parent) {
  constexpr bool WithInactive = true;
  auto& pool = Singleton<ComponentListPool<ParticleRenderer>>();
  auto& particles = pool.Get();
  parent.GetAllInChildren(particles, WithInactive);
  for (const Ref<ParticleRenderer>& thrower : particles) thrower->GetOwner().GetOrAdd<ParticleScaler>();
  pool.Release(particles);
}
