#pragma once

#include "platform/scene/component.h"
#include "platform/ui/pointer.h"

namespace platform {
// What this component says holds for all graphics and controls on its object and below, together with the
// groups above.
class CanvasGroup final : public Component, public HitFilter {
 public:
  // The product of all groups on the object and above.
  static float GetAlphaOver(Ref<SceneObject> object);
  // True if no group on the object or above keeps controls from answering.
  static bool LetAnswer(Ref<SceneObject> object);

  float alpha = 1;  // a factor on that of the graphics, not clamped
  bool interactable = true;
  bool blocksHits = true;  // without it pointers go through

 private:
  bool TakesHits(Vector2 /*pixel*/, Ref<Camera> /*camera*/) const override { return blocksHits; }
};
}  // namespace platform
