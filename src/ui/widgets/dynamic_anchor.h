#pragma once

#include "platform/math/vector.h"
#include "platform/scene/component.h"

// Puts the pivot of a UI object on a point of the screen whenever the object is switched on, whatever the
// size of the screen and the place of the parent. The object's anchors must lie on the parent's pivot.
class DynamicAnchor final : public platform::Component {
 public:
  // As fractions of the screen's width and height, from its lower left corner.
  void SetScreenAnchoredPosition(platform::Vector2 point);
  // Goes there anew, as whenever the object is switched on.
  void Refresh() const;

 private:
  void OnEnabled() override { Refresh(); }

  platform::Vector2 screenAnchoredPosition;
};
