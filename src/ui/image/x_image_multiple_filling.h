#pragma once

#include <cstdint>
#include <string>

#include "platform/data/ordered_map.h"
#include "ui/image/fill_bar.h"
#include "ui/image/x_image_changer.h"

// Shows a long bar as layers, one over the other: the whole part of the value is the layer in front, and what
// remains is how far that is filled.
class XImageMultipleFilling final : public ui::FillBar {
 public:
  // By layer, from 0. The names are those of the images that a catalogue on each of the two children has; a
  // layer without one keeps the sprite of before. Further laps begin again at the first.
  void SetSpriteNameDict(platform::OrderedMap<int32_t, std::string> names);

 private:
  struct Layer {
    platform::Ref<platform::Image> image;
    platform::Ref<XImageChanger> changer;
    int32_t index = -1;  // whose sprite it got last. Until the next one, scripts may change its look
  };

  platform::Ref<platform::Image> FindImage() override;
  bool Find(Layer& layer, const std::string& child);
  void Show(float value, float fill) override;
  void ShowSprite(Layer& layer, int32_t index) const;

  Layer front, back;
  platform::OrderedMap<int32_t, std::string> spriteNames;
};

// The bar that follows behind those layers, in one image.
class XImageMultipleDelayFilling final : public ui::FillBar {
 private:
  platform::Ref<platform::Image> FindImage() override;
};
