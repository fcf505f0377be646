#pragma once

#include <string_view>

#include "ui/controls/images_provider.h"

// Makes the image on its object look like another one.
class XImageChanger final : public platform::Component {
 public:
  // The image of that name in the catalogue on its object. Does nothing if there is none.
  void ChangeImage(std::string_view name) const;
  // Takes over the sprite and the size. Does nothing without an image.
  void ChangeImageByGO(platform::Ref<platform::SceneObject> object) const;

 private:
  void OnCreated() override;
};
