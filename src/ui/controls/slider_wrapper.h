#pragma once

#include <vector>

#include "platform/controls/slider.h"
#include "ui/controls/image_wrapper.h"

// The slider of the game's layouts. Its images ignore most changes of their size, so it has them rebuilt
// whenever its value is set.
class SliderWrapper : public platform::Slider {
 public:
  void Set(float input, bool sendCallback) override;

 protected:
  void OnCreated() override;

 private:
  std::vector<platform::Ref<ImageWrapper>> images;
};
