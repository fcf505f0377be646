#pragma once

#include <cstdint>
#include <string_view>

#include "foundation/time/timer_heap.h"
#include "ui/container/x_container.h"

class LuaUIProgressBar;
class TextWrapper;

// Shows which pack of a small package comes, and how far all are for which the player waits. What it shows
// follows the true progress smoothly. Only one can be shown at a time.
class XResourceDownloadProgress final : public XContainer {
 private:
  void OnCreated() override;
  void OnEnabled() override { StartUpdateProgress(); }
  void OnDisabled() override { StopUpdateProgress(); }

  void StartUpdateProgress();
  void StopUpdateProgress();
  void OnActionPackageBegin(std::string_view packageName);
  void OnActionPackageProgress(std::string_view packageName, float progress);
  void OnActionAllPackageFinish(bool isSuccess);

  void AwaitStep();
  void StepTowardEnd();
  void UpdateProgress(float progress) const;
  void SetTips(std::string_view text) const;
  void SetPercentage(float percentage) const;

  // Each is null if the layout lacks it.
  platform::Ref<TextWrapper> textTips;
  platform::Ref<TextWrapper> textProgress;
  platform::Ref<LuaUIProgressBar> progressBar;

  float CurrentLoadValue = 0;  // what shows now, kept from one use to the next
  float end = 0;
  uint32_t LoadingTimer = TimerHeap::INVALID_ID;
};
