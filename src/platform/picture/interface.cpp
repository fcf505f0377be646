#include "platform/picture/interface.h"

#include <algorithm>
#include <array>

#include "platform/core/clock.h"
#include "platform/core/display.h"
#include "platform/core/singleton.h"
#include "platform/picture/pen.h"
#include "platform/picture/pictures.h"
#include "platform/scene/scene.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/debug_gui.h"
#include "platform/ui/draw_order.h"
#include "platform/ui/mask.h"
#include "platform/ui/quad.h"

namespace platform {
namespace {
// The sides of a mask, as the borders of what it lets show.
void AddBorders(const UiRect& mask, const Matrix& toView, std::vector<Vector4>& borders) {
  constexpr Vector4 HidesAll{0, 0, 0, -1};
  std::array<Vector3, 4> corners;
  std::ranges::transform(mask.GetWorldCorners(), corners.begin(), [&](Vector3 corner) {
    const Vector4 place = toView * WithW(corner, 1);
    return Vector3{place.x, place.y, place.w};
  });
  const Vector3 middle = corners[0] + corners[1] + corners[2] + corners[3];
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vector3 side = Cross(corners[i], corners[(i + 1) % corners.size()]);
    const float room = Dot(side, middle);
    if (room == 0) return borders.push_back(HidesAll);  // nothing of the mask can be seen
    const Vector3 inward = room > 0 ? side : side * -1;
    borders.push_back({inward.x, inward.y, 0, inward.z});
  }
}

std::vector<Vector4> ListBorders(const Graphic& graphic, const Matrix& toView) {
  std::vector<Vector4> borders;
  for (Ref<SceneObject> object = graphic.GetOwner(); object; object = object->GetParent()) {
    const Ref<Mask> mask = object->Get<Mask>();
    const UiRect* const rect = mask && mask->IsRunning() ? UiRect::On(*object) : nullptr;
    if (rect) AddBorders(*rect, toView, borders);
  }
  return borders;
}

Draw Record(const Graphic& graphic, Geometry shape, Ref<Texture> texture, const Matrix& toView) {
  const float alpha = CanvasGroup::GetAlphaOver(graphic.GetOwner());
  for (Vertex& vertex : shape.vertices) vertex.color.a = Clamp01(vertex.color.a * alpha);

  Draw draw;
  draw.geometry = std::make_shared<Geometry>(std::move(shape));
  draw.toWorld = graphic.GetTransform().GetLocalToWorld();
  draw.borders = ListBorders(graphic, toView);
  draw.Dress(graphic.GetMaterial());
  if (texture) draw.values.SetTexture("_MainTex", texture);
  draw.values.HoldStills();
  return draw;
}

// Adds its letters as one texture, and then the pictures among them.
void AddDraws(const Label& label, const PictureView& view, std::vector<Draw>& draws) {
  auto [ink, place, pictures] = Singleton<Pen>().Write(label, view);
  if (!ink.all.empty()) {
    draws.push_back(Record(label, MakeQuad(place, {0, 0, 1, 1}, Color::White), nullptr, view.toView));
    draws.back().values.SetStill("_MainTex", Still::Of(std::move(ink)));
  }
  for (const Letter& letter : pictures) {
    const Sprite& sprite = *letter.picture;
    draws.push_back(
        Record(label, MakeQuad(letter.cell, sprite.outerRect, letter.color), sprite.texture, view.toView));
  }
}

std::vector<DrawOrder> ListDrawn(Ref<Camera> camera) {
  std::vector<DrawOrder> drawn;
  for (const Ref<Graphic>& graphic : Scenes::FindAll<Graphic>()) {
    const Ref<Canvas> canvas = graphic->IsDrawn() ? Canvas::Over(graphic->GetOwner()) : nullptr;
    if (canvas && canvas->GetCameraInForce() == camera && canvas->IsOnSeenLayer())
      drawn.emplace_back(*graphic);
  }
  std::sort(drawn.begin(), drawn.end());
  return drawn;
}

// A box with the text in it. What leaves the box is cut off.
void AddDraws(const DebugGui::Element& element, const PictureView& view, Label& label,
              std::vector<Draw>& draws) {
  constexpr Color Backgrounds[] = {{0.3f, 0.34f, 0.42f, 0.9f}, {0, 0, 0, 0.65f}, {0.1f, 0.12f, 0.16f, 0.9f}};
  constexpr float Margin = 4;
  const auto& [kind, place, text] = element;
  UiRect& rect = label.GetUiRect();
  rect.SetAnchoredPosition({place.x + Margin, view.area.height - place.Max().y});
  rect.SetSize({std::max(0.0f, place.width - 2 * Margin), place.height});
  const float gap = kind == DebugGui::Kind::Button ? 1 : 0;  // so that one sees where the next begins
  const Rect box = {gap - Margin, gap, place.width - 2 * gap, place.height - 2 * gap};
  draws.push_back(
      Record(label, MakeQuad(box, {0, 0, 1, 1}, Backgrounds[static_cast<int>(kind)]), nullptr, view.toView));
  label.SetText(text);
  constexpr Alignment Alignments[] = {Alignment::Center, Alignment::TopLeft, Alignment::Left};
  // Of a long line one sees the end, where it is written.
  const bool isTooLong = kind == DebugGui::Kind::Field && label.GetPreferredSize().x > rect.GetRect().width;
  label.SetAlignment(isTooLong ? Alignment::Right : Alignments[static_cast<int>(kind)]);
  const size_t first = draws.size();
  AddDraws(label, view, draws);
  for (size_t i = first; i < draws.size(); ++i) AddBorders(rect, view.toView, draws[i].borders);
}

void AddDebugGui(const PictureView& view, std::vector<Draw>& draws) {
  const std::vector<DebugGui::Element>& elements = DebugGui::Instance().GetElements();
  if (elements.empty()) return;
  const Ref<SceneObject> sheet = SceneObject::CreateTemplate("debug GUI");
  UiRect::Of(*sheet).SetPivot({0, 0});
  Label& label = *sheet->Add<Label>();
  label.SetFontSize(ToInt(DebugGui::FontSize));
  label.SetObeysMarks(false);
  label.SetOverflowsWidth(true);
  label.SetOverflowsHeight(true);
  for (const DebugGui::Element& element : elements) AddDraws(element, view, label, draws);
  DestroyNow(sheet);
}

Rect GetScreen() {
  const Display& screen = Display::Instance();
  return {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
}
}  // namespace

std::vector<CanvasLayer> RecordCanvases(Ref<Camera> camera, const Matrix& toView) {
  const PictureView view{toView, camera ? camera->GetPixelRect() : GetScreen()};
  std::vector<CanvasLayer> layers;
  for (const DrawOrder& next : ListDrawn(camera)) {
    const Ref<Graphic> graphic = next.GetGraphic();
    const Ref<Label> label = graphic.As<Label>();
    if (layers.empty() || layers.back().sortingOrder != next.GetSortingOrder())
      layers.push_back({next.GetSortingOrder(), {}});
    std::vector<Draw>& draws = layers.back().draws;
    if (label) {
      AddDraws(*label, view, draws);
    } else {
      draws.push_back(Record(*graphic, graphic->GetShape(), graphic->GetTexture(), toView));
    }
  }
  return layers;
}

Pass Pass::OfInterface() {
  Pictures::Instance().Count(&PictureWork::passes);
  Pass pass;
  pass.hasDepth = false;
  const auto [x, y, width, height] = GetScreen();
  pass.toView = {{{{2 / width, 0, 0, 0}, {0, 2 / height, 0, 0}, {}, {-1, -1, 0, 1}}}};  // a pixel to a unit
  pass.time = Clock::GameTime();
  for (CanvasLayer& layer : RecordCanvases(nullptr, pass.toView))
    std::ranges::move(layer.draws, std::back_inserter(pass.draws));
  AddDebugGui({pass.toView, GetScreen()}, pass.draws);
  return pass;
}
}  // namespace platform
