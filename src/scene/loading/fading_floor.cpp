/*
 * Gives the ground tiles of a scene one shared mesh and one shared material, and hands each tile
 * to a callback set from outside. GetFadeFloorMat stores the mesh and asks the pool for the
 * material, so it must run before FadeFloor, which reads both as they stand at that moment.
 */
#include "scene/loading/fading_floor.h"

#include "foundation/text/a10001.h"
#include "platform/core/engine_log.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/cube.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
struct FloorNames : foundation::Names<FloorNames> {
  const std::string MaterialPath = Text(209);
  const std::string Terr = Text(210);  // the child of a scene that holds the tiles of its ground
};
}  // namespace

void FadingFloor::GetFadeFloorMat() {
  const std::string path = FloorNames::Instance().MaterialPath;
  const auto take = [path](Ref<Object> found) {
    Instance().held = Held(path, ObjectPool::Instance());
    Instance().material = found.As<Material>();
  };
  ObjectPool::Instance().GetObject(path, AssetAnswer<Object>::Unowned(take));
  // The cube is made for its mesh alone: the member keeps the mesh, and the cube goes again.
  const Ref<SceneObject> cube = CreateCube("floor");
  mesh = cube->Get<MeshRenderer>()->mesh;
  Destroy(cube);
}

void FadingFloor::FadeFloor(const SceneObject& prefab) const {
  const Ref<SceneObject> ground = prefab.FindChild(FloorNames::Instance().Terr);
  if (!ground) return EngineLog::Error("no terr: " + prefab.GetName());
  for (const Ref<SceneObject>& tile : ground->GetChildren()) {
    Ref<MeshRenderer> renderer = tile->Get<MeshRenderer>();
    if (!renderer) renderer = tile->Add<MeshRenderer>();
    renderer->mesh = mesh;
    renderer->SetSharedMaterial(material);
    renderer->SetEnabled(true);
    AddTweenColorScript(tile);
  }
}
