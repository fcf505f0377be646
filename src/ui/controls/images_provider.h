#pragma once

#include <string>
#include <vector>

#include "platform/data/ordered_map.h"
#include "platform/scene/scene_object.h"
#include "ui/controls/image_wrapper.h"

// Names a catalogue of images, from which others take their sprites.
class ImagesProvider : public platform::Component {
 public:
  platform::Ref<platform::SceneObject> itemsRoot;  // whose children are the images
};

// Lies on the root of a catalogue, which it keeps out of sight, and knows its images.
class ImagesProviderProxy : public platform::Component {
 public:
  using Image = platform::Ref<ImageWrapper>;

  // Adds one where there is none. Null without a catalogue.
  static platform::Ref<ImagesProviderProxy> GetProxy(platform::Ref<ImagesProvider> imagesProvider);

  // Both are as they were at the first call, and have null for a child that is no image. Of equal names the
  // last child counts.
  const std::vector<Image>& ImageWrappers();
  const platform::OrderedMap<std::string, Image>& ImageWrappersDict();

 protected:
  void OnCreated() override;

 private:
  std::vector<Image> imageWrappers;
  platform::OrderedMap<std::string, Image> imageWrappersDict;
};
