#include "platform/picture/pass.h"

#include <algorithm>
#include <tuple>

#include "platform/core/display.h"
#include "platform/picture/pictures.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene.h"

namespace platform {
namespace {
constexpr int32_t FirstSeeThroughQueue = 2500;

std::vector<Ref<MeshRenderer>> ListSeen(const Camera& camera) {
  std::vector<Ref<MeshRenderer>> seen = Scenes::FindAll<MeshRenderer>();
  std::erase_if(seen, [&](const Ref<MeshRenderer>& renderer) {
    const bool isInLayers = Layers::Bit(renderer->GetOwner().GetLayer()) & camera.layers;
    return !isInLayers || !renderer->IsRunning() || !renderer->mesh;
  });
  return seen;
}

// What one can see through comes last, and of that the farthest first.
void Sort(std::vector<Ref<MeshRenderer>>& renderers, const Matrix& toCamera) {
  std::ranges::stable_sort(renderers, {}, [&](const Ref<MeshRenderer>& renderer) {
    const Ref<Material> material = renderer->GetSharedMaterial();
    const int32_t queue = material ? material->GetRenderQueue() : ShaderDescription::OpaqueQueue;
    const float distance = toCamera.TransformPoint(renderer->GetTransform().GetPosition()).z;
    return std::tuple(queue, renderer->sortingOrder, queue < FirstSeeThroughQueue ? distance : -distance);
  });
}

Draw Record(const MeshRenderer& renderer) {
  const Ref<Material> material = renderer.GetSharedMaterial();
  Draw draw{renderer.mesh->geometry, renderer.GetTransform().GetLocalToWorld(), nullptr,
            renderer.propertyBlock};
  if (!material) return draw;
  draw.values.AddMissing(*material);
  draw.shader = material->shader;
  if (draw.shader) draw.values.AddMissing(draw.shader->GetProperties());
  return draw;
}
}  // namespace

Pass Pass::Of(const Camera& camera, float aspect) {
  Pictures::Instance().Count(&PictureWork::passes);
  const Matrix toCamera = camera.GetWorldToCamera();
  const float viewAspect = aspect * camera.viewport.width / camera.viewport.height;
  Pass pass{.viewport = camera.viewport,
            .background = camera.background,
            .toView = camera.GetProjection(viewAspect) * toCamera,
            .eye = camera.GetTransform().GetPosition(),
            .look = SceneLook::Instance(),
            .draws = {}};
  std::vector<Ref<MeshRenderer>> seen = ListSeen(camera);
  Sort(seen, toCamera);
  for (const Ref<MeshRenderer>& renderer : seen) pass.draws.push_back(Record(*renderer));
  return pass;
}

std::vector<Pass> Pass::OfScreen() {
  const Display& screen = Display::Instance();
  const float aspect = static_cast<float>(screen.width) / static_cast<float>(screen.height);
  std::vector<Ref<Camera>> cameras = Scenes::FindAll<Camera>();
  std::erase_if(cameras, [](const Ref<Camera>& camera) { return !camera->IsRunning(); });
  std::ranges::stable_partition(cameras, [](const Ref<Camera>& camera) { return camera->isMain; });

  std::vector<Pass> passes;
  for (const Ref<Camera>& camera : cameras) passes.push_back(Of(*camera, aspect));
  passes.push_back(OfInterface());
  return passes;
}
}  // namespace platform
