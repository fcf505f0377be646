#include "ui/controls/slider_wrapper.h"

void SliderWrapper::Set(float input, bool sendCallback) {
  Slider::Set(input, sendCallback);
  for (const platform::Ref<ImageWrapper>& image : images) {
    if (image) image->SetAllDirty();
  }
}

void SliderWrapper::OnCreated() {
  Slider::OnCreated();
  images = GetOwner().GetAllInChildren<ImageWrapper>();
}
