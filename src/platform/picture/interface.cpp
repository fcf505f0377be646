#include <algorithm>
#include <vector>

#include "platform/core/display.h"
#include "platform/core/singleton.h"
#include "platform/picture/graphic_shape.h"
#include "platform/picture/pass.h"
#include "platform/picture/pen.h"
#include "platform/picture/pictures.h"
#include "platform/scene/scene.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/draw_order.h"

namespace platform {
namespace {
Draw Record(const Graphic& graphic, Geometry shape) {
  const Ref<Outline> outline = graphic.GetOwner().Get<Outline>();
  if (outline && outline->IsRunning()) shape = GraphicShape::AddRim(shape, *outline);
  const float alpha = CanvasGroup::GetAlphaOver(graphic.GetOwner());
  for (Vertex& vertex : shape.vertices) vertex.color.a = Clamp01(vertex.color.a * alpha);

  Draw draw;
  draw.geometry = std::make_shared<Geometry>(std::move(shape));
  draw.toWorld = graphic.GetTransform().GetLocalToWorld();
  draw.Dress(graphic.GetMaterial());
  return draw;
}

Draw Record(const Image& image) {
  const Ref<Sprite> sprite = image.GetSprite();
  Draw draw = Record(image, GraphicShape::Of(image));
  if (sprite && sprite->texture) draw.values.SetTexture("_MainTex", sprite->texture);
  draw.values.HoldStills();
  return draw;
}

Draw Record(const Label& label) {
  auto [ink, place] = Singleton<Pen>().Write(label);
  if (ink.all.empty()) return Record(label, {});
  Draw draw = Record(label, GraphicShape::Of(place, label.GetColor()));
  draw.values.SetStill("_MainTex", Still::Of(std::move(ink)));
  return draw;
}

std::vector<DrawOrder> ListDrawn(Ref<Camera> camera) {
  std::vector<DrawOrder> drawn;
  for (const Ref<Graphic>& graphic : Scenes::FindAll<Graphic>()) {
    const Ref<Canvas> canvas = graphic->IsDrawn() ? Canvas::Over(graphic->GetOwner()) : nullptr;
    if (canvas && canvas->GetCameraInForce() == camera) drawn.emplace_back(*graphic);
  }
  std::sort(drawn.begin(), drawn.end());
  return drawn;
}

// The view of the screen, a pixel to a unit.
Matrix GetScreenView() {
  const Display& screen = Display::Instance();
  return {{{{2.0f / screen.width, 0, 0, 0}, {0, 2.0f / screen.height, 0, 0}, {}, {-1, -1, 0, 1}}}};
}
}  // namespace

Pass Pass::OfInterface(Ref<Camera> camera) {
  Pictures::Instance().Count(&PictureWork::passes);
  Pass pass;
  pass.hasDepth = false;
  if (camera) pass.viewport = camera->GetView();
  pass.toView = camera ? camera->GetProjection() * camera->GetWorldToCamera() : GetScreenView();
  for (const DrawOrder& next : ListDrawn(camera)) {
    const Ref<Graphic> graphic = next.GetGraphic();
    if (const Ref<Image> image = graphic.As<Image>()) pass.draws.push_back(Record(*image));
    if (const Ref<Label> label = graphic.As<Label>()) pass.draws.push_back(Record(*label));
  }
  return pass;
}
}  // namespace platform
