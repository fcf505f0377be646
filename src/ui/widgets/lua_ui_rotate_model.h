#pragma once

#include "platform/scene/component.h"
#include "platform/scene/transform.h"
#include "platform/ui/pointer.h"

// Turns a model under the finger that drags over its child "TouchArea".
class LuaUIRotateModel final : public platform::Component, public platform::DragHandler {
 public:
  void SetTragetTransform(platform::Ref<platform::Transform> target) { targetTransform = target; }
  void OnDragged(const platform::Pointer& pointer) override;

  platform::Ref<platform::Transform> targetTransform;  // of the model; without it nothing happens

 private:
  void OnCreated() override;
};
