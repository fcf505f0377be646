/*
 * Gives tests a panel on a canvas, plus fingers that press, move and release at a place stated as
 * a fraction of an object's size. PixelOf turns such a place into a pixel, and each gesture passes
 * it to the touches and runs one frame. Everywhere repeats a test's steps under changing
 * placements. The base type must offer a static Step, and the members are built in order: canvas,
 * raycaster, panel.
 */
#pragma once

#include <functional>

#include "platform/input/touches.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "platform/ui/mask.h"
#include "support/world_test.h"

namespace platform {
// A panel of 400 x 400 in the middle of the screen, and fingers.
template <class World> struct PanelIn : World {
  // Covers its parent.
  static SceneObject& Cover(std::string_view name, SceneObject& parent) {
    SceneObject& object = *SceneObject::Create(name, parent);
    UiRect::Of(object).FillParent();
    return object;
  }

  // The pixel at that part of the width and the height of the object.
  Vector2 PixelOf(const SceneObject& object, Vector2 place) const {
    // Corner 0 is the origin, 3 lies along the width and 1 along the height, so the place follows
    // the object when it is turned or mirrored. Without a camera, world positions serve as pixels.
    const std::array corners = UiRect::On(object)->GetWorldCorners();
    const Vector3 point =
        corners[0] + (corners[3] - corners[0]) * place.x + (corners[1] - corners[0]) * place.y;
    const Vector3 pixel = canvas->camera ? canvas->camera->WorldToScreen(point) : point;
    return {pixel.x, pixel.y};
  }
  void Press(const SceneObject& object, Vector2 place = {0.5f, 0.5f}, int32_t finger = 0) const {
    Touches::Instance().Press(finger, PixelOf(object, place));
    World::Step();
  }
  void MoveTo(const SceneObject& object, Vector2 place, int32_t finger = 0) const {
    Touches::Instance().Move(finger, PixelOf(object, place));
    World::Step();
  }
  static void Release(int32_t finger = 0) {
    Touches::Instance().Release(finger);
    World::Step();
  }
  void Tap(const SceneObject& object, Vector2 place = {0.5f, 0.5f}) const {
    Press(object, place);
    Release();
  }

  // Plays the same on a panel that lies flat, is turned, scaled and masked, or stands before a camera.
  void Everywhere(const std::function<void()>& play) const {
    // Nothing is undone between the runs: the scaled panel is still turned, the masked one is
    // both. The steps therefore run five times on the same objects and must reset what they depend
    // on.
    const auto during = [&](const char* where, const std::function<void()>& begin) {
      SCOPED_TRACE(where);
      begin();
      play();
    };
    during("flat", [] {});
    during("turned", [&] { panel.GetTransform().SetEulerAngles({0, 0, 90}); });
    during("scaled", [&] { panel.GetTransform().SetLocalScale({0.5f, -1.5f, 1}); });
    during("masked", [&] { panel.Add<Mask>(); });
    during("before a camera", [&] {
      canvas->camera = SceneObject::Create("camera")->Add<Camera>();
      canvas->GetTransform().SetLocalPlacement(
          {{0, 0, 900}, Quaternion::FromEuler({10, 20, 0}), Vector3::One});
    });
  }

  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  const Ref<CanvasRaycaster> raycaster = canvas->GetOwner().Add<CanvasRaycaster>();
  // Uses canvas, so it has to be declared after it.
  SceneObject& panel = [this]() -> SceneObject& {
    SceneObject& object = *SceneObject::Create("panel", canvas->GetOwner());
    UiRect::Of(object).SetSize({400, 400});
    return object;
  }();
};
using PanelTest = PanelIn<test::WorldTest>;
}  // namespace platform
