#include "platform/ui/graphic.h"

#include "platform/ui/canvas.h"
#include "platform/ui/canvas_cycle.h"
#include "platform/ui/handlers.h"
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

Geometry Graphic::GetShape() const {
  if (isCleared) return {};
  Geometry shape = MakeShape();
  Handlers::Visit<ShapeChanger>(GetOwner(), [&](const ShapeChanger& changer) { changer.ChangeShape(shape); });
  return shape;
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

// Leaves that of before.
void Graphic::JoinCanvas() {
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
  if (asked == Rebuilds()) CanvasCycle::Instance().dirtyGraphics.emplace_back(this);
  kind = 1;
}

void Graphic::Rebuild() {
  const Rebuilds due = std::exchange(asked, {});
  if (!IsRunning()) return;
  if (due.vertices > 0) isCleared = false;
  rebuilds.layout += due.layout;
  rebuilds.vertices += due.vertices;
  rebuilds.material += due.material;
}
}  // namespace platform
