#pragma once

#include "platform/scene/transform.h"
#include "platform/ui/pointer.h"
#include "platform/ui/raw_image.h"

// The picture of a model, as a camera draws it into a texture of 1280 x 720, and turns that model under the
// finger. With a child "TouchArea" that takes the fingers in its place.
class LuaUIRawImage final : public platform::RawImage,
                            public platform::PressHandler,
                            public platform::ClickHandler,
                            public platform::DragHandler {
 public:
  // Shows the middle of the texture, a pixel of it for each unit of the picture's size.
  void AdjustSize();

  // It keeps presses and clicks from what lies above it in the tree.
  void OnPressed(const platform::Pointer& /*pointer*/) override {}
  void OnClicked(const platform::Pointer& /*pointer*/) override {}
  void OnDragged(const platform::Pointer& pointer) override;

  platform::Ref<platform::Transform> RoleTransform;  // of the model; without it nothing turns

 private:
  void OnCreated() override;
};
