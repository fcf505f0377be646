#include "ui/models/model_component_util.h"

#include "engine/core/constants/physics_layer_define.h"
#include "platform/core/singleton.h"
#include "platform/render/particle_renderer.h"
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
  const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
  const Ref<SceneObject> part = parent.GetParent();
  const bool isClosed = part && part->GetLayer() == layers.LAYER_TRANSPARENTFX;
  parent.SetLayer(isClosed ? layers.LAYER_TRANSPARENTFX : layers.LAYER_UI, WithChildren);
}

void ModelComponentUtil::AddParticleScale(SceneObject& parent) {
  constexpr bool WithInactive = true;
  auto& pool = Singleton<ComponentListPool<ParticleRenderer>>();
  auto& particles = pool.Get();
  parent.GetAllInChildren(particles, WithInactive);
  for (const Ref<ParticleRenderer>& thrower : particles) thrower->GetOwner().GetOrAdd<ParticleScaler>();
  pool.Release(particles);
}
