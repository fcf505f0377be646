#pragma once

#include <optional>

#include "act/preview/act_data_setting.h"

// While a character stands ready and still, it does something idle now and then.
class ActEditStandBy final : public platform::Component {
 public:
  void Play() { isPlaying = true; }
  // Any of the actions, at once.
  void PlayStandByAction() const;
  void StopStandByAction() const;

  ACTDataSettingStandBy CustomSettingStandBy;

 private:
  void OnFrame() override;
  void Plan(float now, bool isStill);
  // Null without a character, or for one that was never active.
  ACTAnimationController* GetAnimation() const;

  bool isPlaying = false;
  // In real time. What was planned stays so when the character moves, and is passed over if it still moves
  // then; but once it stands again, a new time takes the place of the old one.
  std::optional<float> nextAction;
  bool isActionPlanned = false;
  std::optional<float> nextJudgement;
};
