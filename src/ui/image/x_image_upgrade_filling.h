#pragma once

#include <cstdint>

#include "platform/ui/image.h"
#include "ui/image/fill_run.h"

// Fills its image as experience does: with 2.4 it becomes full twice, and comes to rest at 0.4. The more laps
// are to come, the faster it starts.
class XImageUpgradeFilling final : public platform::Component {
 public:
  void SetValue(float value);
  void SetValueDirectly(float value);
  float GetFillingAmount() const { return run.amount; }
  bool IsFilling() const { return run.isOn; }
  // About how long it takes to come near a full bar, or to the end.
  void SetDamping(float seconds) { damping = seconds; }

 private:
  void OnCreated() override;
  void OnFrame() override;
  void EndStretch();

  platform::Ref<platform::Image> image;
  ui::FillRun run;     // to the end of a lap, or of the rest
  int32_t laps = 0;    // to come, with this one
  float rest = 0;      // that follows the last lap
  float velocity = 0;  // per second
  float damping = 0.5f;
};
