#pragma once

#include <cstdint>
#include <optional>

#include "platform/scene/scene_object.h"
#include "platform/ui/pointer.h"
#include "ui/widgets/x_button_hit_area.h"

// Turns a model about its own upright axis while a finger drags across the panel's part that shows it.
class ModelDragComponent final : public platform::Component, public platform::DragHandler {
 public:
  static constexpr float ROTE_SPEED = 1.0f;  // degrees per unit of the panel

  // Null takes the model away.
  void SetModel(platform::Ref<platform::SceneObject> newModel) { model = newModel; }

  // Whether the part takes fingers at all. Otherwise they reach what lies below it.
  bool TakesHits() const { return takesHits; }
  void SetTakesHits(bool on);

  void OnDragBegan(const platform::Pointer& pointer) override;
  void OnDragged(const platform::Pointer& pointer) override;

  bool dragable = true;

 private:
  void OnCreated() override;
  std::optional<platform::Vector2> GetPoint(const platform::Pointer& pointer) const;

  platform::Ref<platform::SceneObject> model;
  platform::Ref<XButtonHitArea> xButtonHitArea;
  bool takesHits = true;

  // The finger that began to drag last, and where it was.
  int32_t finger = 0;
  std::optional<platform::Vector2> lastPoint;
};
