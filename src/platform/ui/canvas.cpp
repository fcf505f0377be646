#include "platform/ui/canvas.h"

#include <utility>

#include "platform/core/display.h"
#include "platform/scene/component_snapshot.h"
#include "platform/ui/canvas_cycle.h"

namespace platform {
Ref<Canvas> Canvas::Over(Ref<SceneObject> object) {
  return object ? object->GetRunningInParents<Canvas>() : nullptr;
}

void Canvas::SetOverridesSorting(bool on) {
  if (std::exchange(overridesSorting, on) != on && IsRunning()) TellTree();
}

int32_t Canvas::GetOrderInForce() const {
  const Ref<Canvas> above = overridesSorting ? nullptr : Over(GetOwner().GetParent());
  return above ? above->GetOrderInForce() : sortingOrder;
}

Ref<Camera> Canvas::GetCameraInForce() const {
  const Ref<Canvas> above = Over(GetOwner().GetParent());
  return above ? above->GetCameraInForce() : camera;
}

bool Canvas::IsOnSeenLayer() const {
  const Ref<Camera> seer = GetCameraInForce();
  return !seer || (Layers::Bit(GetOwner().GetLayer()) & seer->layers);
}

void Canvas::OnEnabled() {
  CanvasCycle::Instance().canvases.emplace_back(this);
  FitScreen();
  TellTree();
}

void Canvas::OnDisabled() {
  std::erase(CanvasCycle::Instance().canvases, Ref<Canvas>(this));
  TellTree();
}

void Canvas::OnParentChanged() {
  if (IsRunning()) FitScreen();
}

void Canvas::FinishCopy(const Component& source) { ownPlace = static_cast<const Canvas&>(source).ownPlace; }

void Canvas::FitScreen() {
  if (!fitsScreen || camera) return;
  if (IsRoot()) return CoverScreen();
  if (!ownPlace) return;
  const auto [position, size] = *std::exchange(ownPlace, std::nullopt);
  UiRect& rect = UiRect::Of(GetOwner());
  rect.SetSizeDelta(size);
  rect.SetAnchoredPosition(position);
}

void Canvas::CoverScreen() {
  const Display& display = Display::Instance();
  const Vector2 screen{static_cast<float>(display.width), static_cast<float>(display.height)};
  UiRect& rect = UiRect::Of(GetOwner());
  if (!ownPlace) ownPlace = {rect.GetAnchoredPosition(), rect.GetSizeDelta()};
  const Vector2 pivot = Scale(rect.GetPivot(), screen);
  const Vector3 position{pivot.x, pivot.y, GetTransform().GetPosition().z};

  // Moving it makes all below it work out their placement anew.
  if (GetTransform().GetPosition() != position) GetTransform().SetPosition(position);
  if (GetSize() != screen) rect.SetSize(screen);
}

void Canvas::TellTree() {
  ComponentSnapshot below;
  GetOwner().VisitTree([&](const SceneObject& object) { object.CollectCreated(below); });
  SceneObject::Tell(below, &Component::OnCanvasChanged);
}
}  // namespace platform
