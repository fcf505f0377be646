/*
 * Keeps a graphic in the list of the nearest running canvas and collects its requests for a
 * rebuild. The setters mark what has changed, Ask puts the graphic on the cycle's list, and
 * Rebuild later settles all requests at once by raising the counters. No geometry is stored here:
 * GetShape makes it afresh whenever it is called.
 */
#include "platform/ui/graphic.h"

#include <algorithm>

#include "platform/controls/selectable.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_cycle.h"
#include "platform/ui/handlers.h"
#include "platform/ui/layout/layout.h"
#include "platform/ui/shape_changer.h"

namespace platform {
// A derived class may have kept the graphic from leaving earlier.
Graphic::~Graphic() {
  if (canvas) std::erase(canvas->graphics, this);
}

void Graphic::SetMaterial(Ref<Material> value) {
  if (std::exchange(material, value) != value) SetMaterialDirty();
}

void Graphic::SetAllDirty() {
  SetShapeDirty();
  SetMaterialDirty();
}

void Graphic::SetLayoutDirty() {
  if (IsRunning()) Layout::Mark(GetOwner());
  Ask(asked.layout);
}

Geometry Graphic::GetShape() const {
  if (isCleared) return {};
  Geometry shape = MakeShape();
  Handlers::Visit<ShapeChanger>(GetOwner(), [&](const ShapeChanger& changer) { changer.ChangeShape(shape); });
  // The tint comes after the shape changers, so that vertices they add are tinted as well.
  const Color tint = GetStateLook().tint;
  for (Vertex& vertex : shape.vertices) vertex.color = Scale(vertex.color, tint);
  return shape;
}

// Tints of several controls are combined, whereas of their sprites the last one found wins.
StateLook Graphic::GetStateLook() const {
  StateLook all;
  const auto add = [&](Selectable& control) {
    const auto [tint, sprite] = control.GetLook(*this);
    all.tint = Scale(all.tint, tint);
    if (sprite) all.sprite = sprite;
  };
  const Ref<Selectable> own = GetOwner().Get<Selectable>();
  if (own) add(*own);
  for (const Ref<Selectable>& control : controls) {
    // The control on the graphic's own object may also be in the list, and its tint must not count
    // twice. Those that are gone are null here until AddControl sweeps them out.
    if (control && control != own) add(*control);
  }
  return all;
}

bool Graphic::IsDrawn() const { return IsRunning() && Canvas::Over(GetOwner()); }

void Graphic::OnEnabled() {
  UiRect::Of(GetOwner());
  OnCanvasChanged();
}

void Graphic::OnCanvasChanged() {
  JoinCanvas();
  SetAllDirty();
}

void Graphic::AddControl(Selectable& control) {
  std::erase(controls, Ref<Selectable>());
  if (std::ranges::count(controls, Ref(control)) == 0) controls.emplace_back(control);
}

// Leaves that of before.
void Graphic::JoinCanvas() {
  // A graphic that doesn't run belongs to no canvas, so this call also takes it off the list.
  const Ref<Canvas> next = IsRunning() ? Canvas::Over(GetOwner()) : nullptr;
  if (next == canvas) return;
  if (canvas) std::erase(canvas->graphics, this);
  if (next) next->graphics.push_back(this);
  canvas = next;
}

void Graphic::SetShapeDirty() {
  SetLayoutDirty();
  SetVerticesDirty();
}

void Graphic::Ask(int& kind) {
  if (!IsRunning()) return;
  // Only the first request since the last rebuild adds it to the list, so this test must precede
  // setting `kind`. After Clear it may be listed twice, and the second Rebuild then finds nothing
  // due.
  if (asked == Rebuilds()) CanvasCycle::Instance().dirtyGraphics.emplace_back(this);
  kind = 1;
}

void Graphic::Rebuild() {
  // Emptied even if the graphic no longer runs: the cycle drops its list afterwards, and a request
  // left standing would keep Ask from ever listing it again.
  const Rebuilds due = std::exchange(asked, {});
  if (!IsRunning()) return;
  // Only a request for vertices ends the effect of Clear; layout and material requests leave it
  // hidden.
  if (due.vertices > 0) isCleared = false;
  rebuilds.layout += due.layout;
  rebuilds.vertices += due.vertices;
  rebuilds.material += due.material;
}
}  // namespace platform
