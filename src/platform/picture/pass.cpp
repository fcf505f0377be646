#include "platform/picture/pass.h"

#include <algorithm>
#include <tuple>

#include "platform/core/clock.h"
#include "platform/picture/pictures.h"
#include "platform/render/render_texture.h"
#include "platform/render/renderer.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene.h"

namespace platform {
namespace {
constexpr int32_t FirstSeeThroughQueue = 2500;

// Something to be drawn with one of its materials.
struct Seen {
  Draw draw;
  Ref<Material> material;
  std::tuple<int32_t, int32_t, float> order;
};

// All that one camera sees.
class View {
 public:
  View(const Camera& camera, const Matrix& toView)
      : layers(camera.layers), toCamera(camera.GetWorldToCamera()), toView(toView) {}

  void Add(const Renderer& renderer) {
    if (!MaySee(renderer)) return;
    const Draw draw = Of(renderer.GetFigure(), renderer.propertyBlock);
    if (!draw.geometry) return;
    const Vector3 place = renderer.GetTransform().GetPosition();
    if (renderer.GetSharedMaterials().empty()) Add(draw, nullptr, renderer.sortingOrder, place);
    for (const Ref<Material>& material : renderer.GetSharedMaterials())
      Add(draw, material, renderer.sortingOrder, place);
  }

  void Add(const Terrain& terrain) {
    if (!MaySee(terrain)) return;
    ShaderValues values;
    if (!terrain.layers.empty()) values.SetTexture("_MainTex", terrain.layers.front().texture);
    const Draw draw = Of(terrain.GetFigure(), values);
    if (draw.geometry) Add(draw, terrain.material, 0, terrain.GetTransform().GetPosition());
  }

  // In the order in which they are drawn.
  std::vector<Draw> Record(Ref<Shader> replacement) {
    std::ranges::stable_sort(all, {}, &Seen::order);
    std::vector<Draw> draws;
    for (Seen& seen : all) {
      seen.draw.shader = replacement;
      seen.draw.Dress(seen.material);
      draws.push_back(std::move(seen.draw));
    }
    return draws;
  }

 private:
  bool MaySee(const Component& component) const {
    return component.IsRunning() && (Layers::Bit(component.GetOwner().GetLayer()) & layers);
  }

  // Without its geometry if all of that lies beyond one border.
  Draw Of(const Figure& figure, const ShaderValues& values) const {
    if (!figure.geometry) return {};
    const Matrix placeInView = toView * figure.toWorld;
    const bool isOutside = std::ranges::any_of(Pass::Borders, [&](Vector4 border) {
      return std::ranges::all_of(figure.geometry->vertices, [&](const Vertex& vertex) {
        return Dot(placeInView * WithW(vertex.position, 1), border) < 0;
      });
    });
    return isOutside ? Draw() : Draw{figure.geometry, figure.toWorld, nullptr, values};
  }

  // What one can see through comes last, and of that the farthest first.
  void Add(const Draw& draw, Ref<Material> material, int32_t sortingOrder, Vector3 place) {
    const int32_t queue = material ? material->GetRenderQueue() : ShaderDescription::OpaqueQueue;
    const float distance = toCamera.TransformPoint(place).z;
    all.push_back(
        {draw, material, {queue, sortingOrder, queue < FirstSeeThroughQueue ? distance : -distance}});
  }

  const LayerMask layers;
  const Matrix toCamera;
  const Matrix toView;
  std::vector<Seen> all;
};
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
  const bool clearsColor = camera.clear == CameraClear::Sky || camera.clear == CameraClear::Color;
  Pass pass{.viewport = camera.GetView(),
            .background = clearsColor ? std::optional(camera.background) : std::nullopt,
            .keepsDepth = camera.clear == CameraClear::Nothing,
            .toView = camera.GetProjection() * camera.GetWorldToCamera(),
            .eye = camera.GetTransform().GetPosition(),
            .time = static_cast<float>(Clock::GameTime()),
            .look = SceneLook::Instance(),
            .draws = {}};
  View view(camera, pass.toView);
  for (const Ref<Terrain>& terrain : Scenes::FindAll<Terrain>()) view.Add(*terrain);
  for (const Ref<Renderer>& renderer : Scenes::FindAll<Renderer>()) view.Add(*renderer);
  pass.draws = view.Record(camera.replacementShader);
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
      Pass canvases = OfInterface(camera);
      if (!canvases.draws.empty()) passes.push_back(std::move(canvases));
    }
  }
  passes.push_back(OfInterface());
  return passes;
}
}  // namespace platform
