/*
 * Writes the object's instance id into each mesh renderer found that has a mesh and no batch yet,
 * so a second call counts only newcomers.
 */
#include "platform/render/static_batch.h"

#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene_object.h"

namespace platform {
int CombineStaticMeshes(const SceneObject& object) {
  int count = 0;
  for (const Ref<MeshRenderer>& renderer : object.GetAllInChildren<MeshRenderer>()) {
    if (!renderer->mesh || renderer->staticBatch != 0) continue;
    renderer->staticBatch = object.GetInstanceId();
    ++count;
  }
  return count;
}
}  // namespace platform
