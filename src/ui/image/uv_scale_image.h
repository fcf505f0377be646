#pragma once

#include "ui/controls/image_wrapper.h"

// The side of the sprite that goes when the image becomes smaller.
enum class UVScaleDirection {
  Backward,  // the left and the lower one
  Forward,   // the right and the upper one
};

// Crops its sprite when it is resized, instead of stretching that. It shows all of the sprite at the size
// that it has in the beginning.
class UVScaleImage final : public ImageWrapper {
 public:
  UVScaleDirection GetDirection() const { return direction; }
  void SetDirection(UVScaleDirection value) { ChangeLook(direction, value); }

 private:
  void OnCreated() override;
  platform::Geometry MakeShape() const override;
  platform::Rect Crop(platform::Rect window) const;

  platform::Vector2 originalSize;
  UVScaleDirection direction = UVScaleDirection::Backward;
};
