#include "platform/render/sight.h"

#include <algorithm>

#include "platform/core/singleton.h"
#include "platform/picture/pass.h"
#include "platform/render/camera.h"
#include "platform/scene/component_snapshot.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/canvas_cycle.h"

namespace platform {
Sight& Sight::Instance() { return Singleton<Sight>(); }

Sight::Sight() {
  CanvasCycle::Instance();  // which has its turn first, since it moves things
  Frame::At(FrameStep::Rendering).Add<&Sight::Look>(this);
}

void Sight::Add(Renderer& renderer) { all.push_back({renderer}); }

// The renderer's object may live on. Until the next look nobody hears of it.
void Sight::Lose(Renderer& renderer) {
  if (std::exchange(renderer.isVisible, false)) changes.push_back({renderer.GetOwner(), false});
}

// All is known before the first hook runs.
void Sight::Look() {
  views.clear();
  for (const Ref<Camera>& camera : Camera::Running()) {
    if (camera) views.emplace_back(*camera);
  }
  bool hasGone = false;
  for (Known& known : all) {
    if (Renderer* renderer = known.renderer.Get()) {
      const bool isSeen = renderer->IsRunning() && IsSeen(known, *renderer);
      if (std::exchange(renderer->isVisible, isSeen) != isSeen)
        changes.push_back({renderer->GetOwner(), isSeen});
      if (isSeen && renderer->GetOwner().hearsSight) seen.push_back(&renderer->GetOwner());
    } else {
      hasGone = true;
    }
  }
  if (hasGone) std::erase_if(all, [](const Known& known) { return !known.renderer; });
  TellChanges();
  TellSeen();
}

bool Sight::IsSeen(Known& known, Renderer& renderer) const {
  const LayerMask layer = Layers::Bit(renderer.GetOwner().GetLayer());
  return std::ranges::any_of(
      views, [&](const Frustum& view) { return (view.layers & layer) && IsIn(view, known, renderer); });
}

bool Sight::IsIn(const Frustum& view, Known& known, Renderer& renderer) {
  const Ref<Mesh> mesh = renderer.GetRigidMesh();
  if (!mesh) return renderer.IsIn(view);
  if (std::exchange(renderer.hasMoved, false) || known.mesh.GetHandle() != mesh.GetHandle()) {
    known.mesh = mesh;
    known.bounds = renderer.GetBounds();
  }
  return view.Touches(known.bounds);
}

// A hook may end renderers, which adds to the list.
void Sight::TellChanges() {
  for (size_t i = 0; i < changes.size(); ++i) {
    const auto [object, isVisible] = changes[i];
    if (!object) continue;
    ComponentSnapshot listeners;
    object->CollectCreated(listeners);
    SceneObject::Tell(listeners, isVisible ? &Component::OnBecameVisible : &Component::OnBecameInvisible);
  }
  changes.clear();
}

// Once for each object, however many renderers it has. What the hooks destroy keeps its memory up to the next
// frame.
void Sight::TellSeen() {
  std::ranges::sort(seen, {}, &SceneObject::GetInstanceId);
  const auto repeated = std::ranges::unique(seen);
  seen.erase(repeated.begin(), repeated.end());
  ComponentSnapshot listeners;
  for (const SceneObject* object : seen) {
    for (const auto& component : object->components) {
      if (component->componentClass->hearsSight) listeners.Add(*component);
    }
  }
  seen.clear();
  listeners.ForEach([](Component& component) {
    if (component.IsRunning()) component.Call(&Component::OnSeen);
  });
}

Frustum::Frustum(const Camera& camera) : layers(camera.layers) {
  const Matrix toView = camera.GetProjection() * camera.GetWorldToCamera();
  for (size_t i = 0; i < borders.size(); ++i) {
    const auto [x, y, z, w] = toView.columns;
    const Vector4 border = Pass::Borders[i];
    borders[i] = {Dot(x, border), Dot(y, border), Dot(z, border), Dot(w, border)};
  }
}

// A camera without anything to see has borders of zeros, and a place that is no number lies nowhere.
bool Frustum::Touches(const Box& box) const {
  return std::ranges::all_of(borders, [&](Vector4 border) {
    const Vector3 normal = WithoutW(border);
    const float reach = std::abs(normal.x) * box.extents.x + std::abs(normal.y) * box.extents.y +
                        std::abs(normal.z) * box.extents.z;
    return Dot(normal, box.center) + border.w + reach > 0;
  });
}
}  // namespace platform
