/*
 * Lays one colour over the picture of the camera being rendered. The plays change `overlay` as
 * `PlayBase` reports progress, and `OnDrawn` reads it, so values set from outside show in the same
 * way.
 */
#include "graphics/post/screen_white.h"

#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"

using namespace platform;

void ScreenWhite::Play(const ScreenWhiteParameter& start, const ScreenWhiteParameter& end, float duration,
                       const Action<>& finish, bool disableOnPlayFinish) {
  const auto move = [this, start, end](float progress) {
    overlay = {Lerp(start.Color, end.Color, progress), Lerp(start.Alpha, end.Alpha, progress)};
  };
  // `move` reaches the overlay through a bare `this`, so the action is given a `Ref` to the object
  // as well.
  PlayBase(Action<float>::Of(Ref(this), move), duration, finish, disableOnPlayFinish);
}

void ScreenWhite::Play(float start, float end, float duration, const Action<>& finish,
                       bool disableOnPlayFinish) {
  const auto move = [this, start, end](float progress) { overlay.Alpha = Lerp(start, end, progress); };
  PlayBase(Action<float>::Of(Ref(this), move), duration, finish, disableOnPlayFinish);
}

void ScreenWhite::OnDrawn() {
  // A fully clear overlay would change nothing, so the draw is spared.
  if (overlay.Alpha == 0 || !material.Get()) return;
  // The colour's own alpha is dropped; `overlay.Alpha` takes its place.
  const auto [r, g, b, ignored] = overlay.Color;
  material.Get()->SetColor("_Color", {r, g, b, overlay.Alpha});
  Camera::Rendering()->DrawSquare(material.Get());
}
