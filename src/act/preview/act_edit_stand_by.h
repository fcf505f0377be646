#pragma once

#include <optional>

#include "act/preview/act_data_setting.h"

// Plays an idle action now and then while the character of a preview stands ready and still.
class ActEditStandBy final : public platform::Component {
 public:
  void Play() { isPlaying = true; }
  // Plays a random action at once.
  void PlayStandByAction() const;
  void StopStandByAction() const;

  ACTDataSettingStandBy CustomSettingStandBy;

 private:
  void OnFrame() override;
  void Plan(double now, bool isStill);
  // Null without a character, or for one that was never active.
  ACTAnimationController* GetAnimation() const;

  bool isPlaying = false;
  // Times are real. When the character moves, a planned action stays planned, but is skipped if the character
  // still moves at that time. Once the character is found standing again, a new time replaces the old one.
  std::optional<double> nextAction;
  bool isActionPlanned = false;
  std::optional<double> nextJudgement;
};
