#include "platform/scene/cube.h"

#include "platform/physics/box_collider.h"
#include "platform/render/mesh_renderer.h"

namespace platform {
Ref<SceneObject> CreateCube(std::string_view name, Ref<SceneObject> parent) {
  const Ref<SceneObject> cube = SceneObject::Create(name, parent);
  cube->Add<MeshRenderer>();
  cube->Add<BoxCollider>();
  return cube;
}
}  // namespace platform
