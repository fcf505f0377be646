#include "platform/picture/pass.h"

#include <algorithm>
#include <tuple>

#include "platform/core/clock.h"
#include "platform/picture/interface.h"
#include "platform/picture/pictures.h"
#include "platform/picture/shot.h"
#include "platform/render/frame_drawings.h"
#include "platform/render/projector.h"
#include "platform/render/render_texture.h"
#include "platform/render/renderer.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene.h"

namespace platform {
namespace {
constexpr int32_t FirstSeeThroughQueue = ShaderDescription::FirstSeeThroughQueue;

// Something to be drawn with one of its materials.
struct Seen {
  Draw draw;
  Ref<Material> material;
  std::tuple<int32_t, int32_t, float> order;
};

// Something solid, on which projectors may fall.
struct Surface {
  Figure figure;
  const Component& component;
};

struct SquareShape {
  // A shape that neither a view nor a place moves.
  std::shared_ptr<const Geometry> geometry =
      std::make_shared<Geometry>(Geometry{.vertices = {{{-1, -1, 0}, {}, {0, 0}},
                                                       {{-1, 1, 0}, {}, {0, 1}},
                                                       {{1, 1, 0}, {}, {1, 1}},
                                                       {{1, -1, 0}, {}, {1, 0}}},
                                          .triangles = {{0, 1, 2}, {0, 2, 3}}});
};

// All that one camera sees.
class View {
 public:
  View(const Camera& camera, const Matrix& toView)
      : layers(camera.layers), toCamera(camera.GetWorldToCamera()), toView(toView) {}

  void Add(const Renderer& renderer) {
    if (!MaySee(renderer)) return;
    const Figure figure = renderer.GetFigure();
    if (!IsIn(toView, figure)) return;
    const Draw draw{figure.geometry, figure.toWorld, nullptr, renderer.propertyBlock};
    const Vector3 place = renderer.GetTransform().GetPosition();
    const Ref<Material> first = renderer.GetSharedMaterial();
    if (!first || first->GetRenderQueue() < FirstSeeThroughQueue) surfaces.push_back({figure, renderer});
    if (renderer.GetSharedMaterials().empty()) Add(draw, nullptr, renderer.sortingOrder, place);
    for (const Ref<Material>& material : renderer.GetSharedMaterials())
      Add(draw, material, renderer.sortingOrder, place);
  }

  void Add(const Terrain& terrain) {
    if (!MaySee(terrain)) return;
    ShaderValues values;
    if (!terrain.layers.empty()) values.SetTexture("_MainTex", terrain.layers.front().texture);
    const Figure figure = terrain.GetFigure();
    if (!IsIn(toView, figure)) return;
    Add({figure.geometry, figure.toWorld, nullptr, values}, terrain.material, 0,
        terrain.GetTransform().GetPosition());
    surfaces.push_back({figure, terrain});
  }

  void Add(const FrameDrawing& drawing) {
    if (!(Layers::Bit(drawing.layer) & layers)) return;
    const Figure figure{drawing.pose->GetShape(), drawing.toWorld};
    if (!IsIn(toView, figure)) return;
    Add({figure.geometry, figure.toWorld, nullptr, {}}, drawing.material, 0,
        WithoutW(drawing.toWorld.columns[3]));
  }

  // Adds a projector, after all that it may fall on.
  void Add(const Projector& projector) {
    if (!projector.material || !MaySee(projector)) return;
    const Matrix toProjector = projector.GetWorldToView();
    ShaderValues values;
    values.SetMatrix("_Projector", toProjector);
    for (const auto& [figure, component] : surfaces) {
      const bool isIgnored = Layers::Bit(component.GetOwner().GetLayer()) & projector.ignoredLayers;
      if (isIgnored || !IsIn(toProjector, figure)) continue;
      Add({figure.geometry, figure.toWorld, nullptr, values}, projector.material, 0,
          component.GetTransform().GetPosition());
    }
  }

  // A square that fills the view from far away.
  void AddSky(const Ref<Material>& sky) {
    constexpr float Depth = 0.99999f;
    const Matrix toWorld = Inverse(toView);
    const auto geometry = std::make_shared<Geometry>(*Singleton<SquareShape>().geometry);
    for (Vertex& corner : geometry->vertices) {
      const Vector4 place = toWorld * Vector4{corner.position.x, corner.position.y, Depth, 1};
      corner.position = WithoutW(place) / place.w;
    }
    Draw draw{geometry, Matrix(), nullptr, {}};
    draw.sortingOrder = INT32_MIN;
    all.push_back({draw, sky, {FirstSeeThroughQueue - 1, INT32_MAX, 0}});
  }

  // In the order in which they are drawn. A replacement shader leaves out light, which casts no shadow.
  std::vector<Draw> Record(Ref<Shader> replacement) {
    std::ranges::stable_sort(all, {}, &Seen::order);
    std::vector<Draw> draws;
    for (Seen& seen : all) {
      if (replacement && seen.material && seen.material->HasSeeThroughShader()) continue;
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

  // Whether a part of it may be in that view: not if all lies beyond one border.
  static bool IsIn(const Matrix& view, const Figure& figure) {
    if (!figure.geometry) return false;
    const Matrix toPlace = view * figure.toWorld;
    return std::ranges::none_of(Pass::Borders, [&](Vector4 border) {
      return std::ranges::all_of(figure.geometry->vertices, [&](const Vertex& vertex) {
        return Dot(toPlace * WithW(vertex.position, 1), border) < 0;
      });
    });
  }

  // What one can see through comes last, and of that the farthest first.
  void Add(const Draw& draw, Ref<Material> material, int32_t sortingOrder, Vector3 place) {
    const int32_t queue = material ? material->GetRenderQueue() : ShaderDescription::OpaqueQueue;
    const float distance = toCamera.TransformPoint(place).z;
    all.push_back(
        {draw, material, {queue, sortingOrder, queue < FirstSeeThroughQueue ? distance : -distance}});
    all.back().draw.sortingOrder = sortingOrder;
  }

  const LayerMask layers;
  const Matrix toCamera;
  const Matrix toView;
  std::vector<Seen> all;
  std::vector<Surface> surfaces;
};
}  // namespace

void Draw::Dress(Ref<Material> material) {
  if (material) {
    if (!shader) shader = material->shader;
    values.AddMissing(*material);
    keywords = material->keywords;
  }
  if (shader) values.AddMissing(shader->GetProperties());
  values.HoldStills();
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
            .eyeForward = camera.GetTransform().GetForward(),
            .isOrthographic = camera.isOrthographic,
            .time = Clock::GameTime(),
            .look = SceneLook::Instance(),
            .draws = {}};
  View view(camera, pass.toView);
  for (const Ref<Terrain>& terrain : Scenes::FindAll<Terrain>()) view.Add(*terrain);
  for (const Ref<Renderer>& renderer : Scenes::FindAll<Renderer>()) view.Add(*renderer);
  if (!camera.replacementShader) {
    for (const FrameDrawing& drawing : FrameDrawings::List()) view.Add(drawing);
    if (camera.clear == CameraClear::Sky && pass.look.sky) view.AddSky(pass.look.sky);
    for (const Ref<Projector>& projector : Scenes::FindAll<Projector>()) view.Add(*projector);
  }
  pass.draws = view.Record(camera.replacementShader);
  return pass;
}

// What lies over a canvas begins a pass of its own, so that nothing below hides it.
std::vector<Pass> Pass::OfView(Camera& camera) {
  Pass pass = Of(camera);
  if (camera.replacementShader) return {std::move(pass)};
  std::vector<Draw> things = std::exchange(pass.draws, {});
  std::vector<Pass> passes{pass};
  pass.background.reset();
  pass.keepsDepth = false;
  const auto begin = [&](bool hasDepth) -> Pass& {
    pass.hasDepth = hasDepth;
    return passes.emplace_back(pass);
  };
  const auto addThings = [&](int32_t highest) {
    const auto lower = std::ranges::stable_partition(
        things, [&](const Draw& thing) { return thing.sortingOrder > highest; });
    if (lower.empty()) return;
    Pass& next = passes.back().hasDepth ? passes.back() : begin(true);
    std::ranges::move(lower, std::back_inserter(next.draws));
    things.erase(lower.begin(), lower.end());
  };
  for (CanvasLayer& canvases : RecordCanvases(camera, passes.front().toView)) {
    addThings(canvases.sortingOrder);
    Pass& next = passes.back().hasDepth ? begin(false) : passes.back();
    std::ranges::move(canvases.draws, std::back_inserter(next.draws));
  }
  addThings(INT32_MAX);
  return passes;
}

Pass Pass::OfSquare(const Ref<Material>& material, int shaderPass) {
  Pass pass;
  pass.hasDepth = false;
  pass.time = Clock::GameTime();
  Draw& draw = pass.draws.emplace_back();
  draw.geometry = Singleton<SquareShape>().geometry;
  draw.shaderPass = shaderPass;
  draw.Dress(material);
  return pass;
}

Pass Pass::OfCopy(Texture& source, const Ref<Material>& material, int shaderPass) {
  Pictures::Instance().Count(&PictureWork::copies);
  Pass pass = OfSquare(material, shaderPass);
  pass.background = Color::Clear;
  pass.draws.front().values.SetTexture("_MainTex", source);
  pass.draws.front().values.HoldStills();
  return pass;
}

bool Pass::IsSquare() const {
  return draws.size() == 1 && draws.front().geometry == Singleton<SquareShape>().geometry;
}

std::vector<Pass> Pass::OfScreen() {
  // Whatever takes part while one draws may end the next ones.
  const auto isOn = [](const Ref<Camera>& camera) { return camera && camera->IsRunning(); };
  std::vector<Ref<Camera>> cameras = Scenes::FindAll<Camera>();
  for (const Ref<Camera>& camera : cameras) {
    if (isOn(camera)) camera->RenderOnce();
  }
  std::erase_if(cameras, [&](const Ref<Camera>& camera) { return !isOn(camera) || camera->target; });
  std::ranges::stable_partition(cameras, [](const Ref<Camera>& camera) { return camera->isMain; });

  std::vector<Pass> passes;
  for (const Ref<Camera>& camera : cameras) {
    if (!isOn(camera)) continue;
    for (Pass& pass : Shot::Take(*camera)) {
      if (pass.background) pass.background->a = 1;  // nobody sees through the screen
      passes.push_back(std::move(pass));
    }
  }
  Pass canvases = OfInterface();
  if (!canvases.draws.empty()) passes.push_back(std::move(canvases));
  return passes;
}
}  // namespace platform
