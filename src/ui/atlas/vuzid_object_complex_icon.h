#pragma once

#include <cstdint>
#include <vector>

#include "platform/scene/scene_object.h"

// An icon of several layers, as a row of the config table icon_complex tells. Each is a copy of the child
// "item", and has an icon or an animation, which may turn and pulse.
class VUzidObjectComplexIcon final : public platform::Component {
 public:
  // Shows that row; only its animations move. What the row before it gave a layer, too, stays as it is.
  // Raises if the tables lack something, and then leaves the further layers as they are.
  void AddComplexIcon(int32_t complexIconId);
  // Lets all layers turn and pulse, from their starts.
  void StartPlay() const;

 private:
  struct Kind;
  static const Kind Kinds[];

  // Something that the row gives a layer.
  struct Part {
    platform::Ref<platform::SceneObject> layer;
    const Kind* kind;
    std::vector<float> params;
  };

  bool HasItem();
  void MakeLayers(size_t count);
  static std::vector<Part> ReadParts(int32_t complexIconId, platform::SceneObject& layer,
                                     const std::vector<int32_t>& kindsAndParams);
  void SetUp(platform::SceneObject& layer, const std::vector<Part>& given) const;

  bool isReady = false;
  platform::Ref<platform::SceneObject> item;
  std::vector<platform::Ref<platform::SceneObject>> layers;  // those that are not needed are switched off
  std::vector<Part> parts;
};
