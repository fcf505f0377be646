/*
 * Keeps a list of the running raycasters and finds the topmost graphic at a pixel among those that
 * their canvases list. Each candidate passes the cheap tests first: canvas, camera, then
 * rectangle. Only then are the filters up the tree asked. Neither list is in drawing order, so the
 * greatest DrawOrder of all that pass wins, across canvases.
 */
#include "platform/ui/canvas_raycaster.h"

#include <optional>
#include <vector>

#include "platform/core/singleton.h"
#include "platform/render/render_texture.h"
#include "platform/ui/canvas.h"
#include "platform/ui/draw_order.h"
#include "platform/ui/graphic.h"
#include "platform/ui/handlers.h"
#include "platform/ui/pointers.h"

namespace platform {
namespace {
struct Raycasters {
  std::vector<Ref<CanvasRaycaster>> running;
};

// A player sees it at that pixel, if it has something there.
bool IsShownAt(Vector2 pixel, Ref<Camera> camera) {
  // A camera with a target draws into that and not onto the screen, so no pixel of the screen
  // belongs to it.
  return !camera || (camera->IsRunning() && !camera->target && camera->GetPixelRect().Contains(pixel));
}

// Climbs until an object has a running filter that refuses the hit. One refusal is enough, however
// far up; past the root the object is null, which means that nobody refused.
bool IsFilteredOut(Ref<SceneObject> object, Vector2 pixel, Ref<Camera> camera) {
  const auto lacksHits = [&](const HitFilter& filter) { return !filter.TakesHits(pixel, camera); };
  while (object && !Handlers::Has<HitFilter>(object, lacksHits)) object = object->GetParent();
  return bool(object);
}
}  // namespace

void CanvasRaycaster::OnEnabled() {
  Pointers::Instance();
  Singleton<Raycasters>().running.emplace_back(this);
}

void CanvasRaycaster::OnDisabled() { std::erase(Singleton<Raycasters>().running, Ref(this)); }

Ref<Graphic> CanvasRaycaster::FindGraphic(Vector2 pixel) {
  std::optional<DrawOrder> top;
  for (const Ref<CanvasRaycaster>& raycaster : Singleton<Raycasters>().running) {
    const Ref<Canvas> canvas = raycaster ? raycaster->GetOwner().Get<Canvas>() : nullptr;
    if (!canvas || !canvas->IsRunning() || !canvas->IsOnSeenLayer()) continue;
    const Ref<Camera> camera = canvas->GetCameraInForce();
    if (!IsShownAt(pixel, camera)) continue;

    // Most graphics lie elsewhere, and that must be told fast.
    const Ray line = UiRect::ScreenToLine(pixel, camera);
    for (Graphic* const graphic : canvas->graphics) {
      const UiRect* const rect = UiRect::On(graphic->GetOwner());
      if (!rect || !graphic->takesHits || !graphic->IsRunning()) continue;
      const std::optional<Vector2> point = rect->LineToLocal(line);
      if (!point || !rect->GetRect().Contains(*point)) continue;

      // The line may also meet the rectangle behind the camera, where ScreenToLocal gives no
      // point.
      const bool isBehindCamera = !rect->ScreenToLocal(pixel, camera);
      if (isBehindCamera || IsFilteredOut(graphic->GetOwner(), pixel, camera)) continue;
      const DrawOrder order(*graphic);
      if (!top || *top < order) top = order;
    }
  }
  return top ? &top->GetGraphic() : nullptr;
}
}  // namespace platform
