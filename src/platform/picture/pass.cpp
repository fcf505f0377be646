#include "platform/picture/pass.h"

#include <algorithm>
#include <tuple>

#include "platform/picture/pictures.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/render_texture.h"
#include "platform/scene/scene.h"

namespace platform {
namespace {
constexpr int32_t FirstSeeThroughQueue = 2500;

struct Seen {
  Ref<MeshRenderer> renderer;
  Ref<Material> material;
  std::tuple<int32_t, int32_t, float> order;
};

// Not if all of it lies beyond one border.
bool IsInView(const MeshRenderer& renderer, const Matrix& toView) {
  const std::vector<Vertex>& vertices = renderer.mesh->geometry->vertices;
  const Matrix placeInView = toView * renderer.GetTransform().GetLocalToWorld();
  return std::ranges::none_of(Pass::Borders, [&](Vector4 border) {
    return std::ranges::all_of(vertices, [&](const Vertex& vertex) {
      return Dot(placeInView * WithW(vertex.position, 1), border) < 0;
    });
  });
}

// What one can see through comes last, and of that the farthest first.
Seen See(Ref<MeshRenderer> renderer, Ref<Material> material, const Matrix& toCamera) {
  const int32_t queue = material ? material->GetRenderQueue() : ShaderDescription::OpaqueQueue;
  const float distance = toCamera.TransformPoint(renderer->GetTransform().GetPosition()).z;
  return {renderer,
          material,
          {queue, renderer->sortingOrder, queue < FirstSeeThroughQueue ? distance : -distance}};
}

std::vector<Seen> ListSeen(const Camera& camera, const Matrix& toCamera, const Matrix& toView) {
  std::vector<Seen> all;
  for (const Ref<MeshRenderer>& renderer : Scenes::FindAll<MeshRenderer>()) {
    const bool isInLayers = Layers::Bit(renderer->GetOwner().GetLayer()) & camera.layers;
    if (!isInLayers || !renderer->IsRunning() || !renderer->mesh || !IsInView(*renderer, toView)) continue;
    if (renderer->GetSharedMaterials().empty()) all.push_back(See(renderer, nullptr, toCamera));
    for (const Ref<Material>& material : renderer->GetSharedMaterials())
      all.push_back(See(renderer, material, toCamera));
  }
  std::ranges::stable_sort(all, {}, &Seen::order);
  return all;
}

Draw Record(const Seen& seen, Ref<Shader> replacement) {
  const auto& [renderer, material, order] = seen;
  Draw draw{renderer->mesh->geometry, renderer->GetTransform().GetLocalToWorld(), replacement,
            renderer->propertyBlock};
  draw.Dress(material);
  return draw;
}
}  // namespace

void Draw::Dress(Ref<Material> material) {
  if (material) {
    if (!shader) shader = material->shader;
    values.AddMissing(*material);
    keywords = material->keywords;
  }
  if (shader) values.AddMissing(shader->GetProperties());
}

Pass Pass::Of(Camera& camera) {
  Pictures::Instance().Count(&PictureWork::passes);
  const Camera::Work work(camera);
  const Matrix toCamera = camera.GetWorldToCamera();
  const bool clearsColor = camera.clear == CameraClear::Sky || camera.clear == CameraClear::Color;
  Pass pass{.viewport = camera.GetView(),
            .background = clearsColor ? std::optional(camera.background) : std::nullopt,
            .keepsDepth = camera.clear == CameraClear::Nothing,
            .toView = camera.GetProjection() * toCamera,
            .eye = camera.GetTransform().GetPosition(),
            .look = SceneLook::Instance(),
            .draws = {}};
  for (const Seen& seen : ListSeen(camera, toCamera, pass.toView))
    pass.draws.push_back(Record(seen, camera.replacementShader));
  return pass;
}

std::vector<Pass> Pass::OfScreen() {
  std::vector<Ref<Camera>> cameras = Scenes::FindAll<Camera>();
  std::erase_if(cameras, [](const Ref<Camera>& camera) { return !camera->IsRunning(); });
  std::ranges::stable_partition(cameras, [](const Ref<Camera>& camera) { return camera->isMain; });

  std::vector<Pass> passes;
  for (const Ref<Camera>& camera : cameras) {
    if (camera->target) {
      camera->RenderOnce();
    } else {
      std::optional<Color>& background = passes.emplace_back(Of(*camera)).background;
      if (background) background->a = 1;  // nobody sees through the screen
    }
  }
  passes.push_back(OfInterface());
  return passes;
}
}  // namespace platform
