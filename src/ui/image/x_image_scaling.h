#pragma once

#include "platform/ui/image.h"
#include "ui/image/fill_run.h"

// Fills its image from one amount to another, in game time.
class XImageScaling final : public platform::Component {
 public:
  // Amounts from 0 to 1, and seconds. Without any time the end shows in the next frame.
  void SetValue(float startAmount, float endAmount, float time);

 private:
  void OnCreated() override;
  void OnFrame() override;

  platform::Ref<platform::Image> image;
  ui::FillRun run;
  float velocity = 0;  // per second
};
