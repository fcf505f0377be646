#pragma once

#include "platform/ui/image.h"
#include "ui/image/fill_run.h"

// Slides its image along a bar to a value, where that fades out. The track ends, at 1, where the layout has
// the image, and begins to the left of that.
class XImageFollow final : public platform::Component {
 public:
  // The track's length in units of the parent. The marker is out of sight until the first value.
  void Init(float length);
  void SetValue(float value);

 private:
  void OnCreated() override;
  void OnFrame() override;
  void Slide();
  void ShowWith(float newAlpha);

  platform::Ref<platform::Image> image;
  platform::Vector3 end;
  platform::Color color;  // of the layout
  float length = 0;
  ui::FillRun run;
  float velocity = 0;  // per second
  float alpha = 0;
  bool isFading = false;
};
