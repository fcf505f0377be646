#pragma once

#include "platform/core/delegate.h"
#include "platform/tween/position_tween.h"
#include "platform/ui/pointer.h"
#include "platform/ui/ui_rect.h"

// Lets a finger drag a rectangle along one axis.
class VornDraggable final : public platform::Component, public platform::DragHandler {
 public:
  // Leads the anchored position there, as the position tween of the rectangle says.
  void MoveTo(platform::Vector2 v);

  platform::Ref<platform::UiRect> dragRoot;  // which moves
  bool isHorizon = true;
  bool isNeedCorrect = false;  // once the finger lets go, it comes back inside these limits
  float minX = 0, maxX = 0;    // of the anchored position
  float minY = 0, maxY = 0;
  // Hears of the last movement of the finger, in pixels, once that lets go.
  platform::Action<platform::Vector2> OnDragDone;

 private:
  void OnFirstFrame() override;
  void OnDragged(const platform::Pointer& pointer) override;
  void OnDragEnded(const platform::Pointer& pointer) override;

  void Correct();

  platform::Vector2 lastMovement;
};
