#pragma once

#include "platform/controls/selectable.h"
#include "ui/controls/image_wrapper.h"

// What buttons and toggles do alike when they take over the look of another one.
namespace ui {
// The image on an object that takes over the size and the look of that on another one.
class ImageLook {
 public:
  // Raises if an object is null or has no image.
  ImageLook(platform::Ref<platform::SceneObject> object, platform::Ref<platform::SceneObject> style)
      : image(Find(object)), styleImage(Find(style)) {}

  void Take() const;

 private:
  static ImageWrapper& Find(platform::Ref<platform::SceneObject> object);

  ImageWrapper& image;
  const ImageWrapper& styleImage;
};

// The names of triggers count only for a control that is animated.
void TakeTransition(platform::Selectable& control, const platform::Selectable& style);
}  // namespace ui
