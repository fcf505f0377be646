#include "act/preview/act_edit_stand_by.h"

#include "act/system/act_math_utils.h"
#include "foundation/system/engine_prop_utils.h"

namespace {
constexpr float JudgeInterval = 1;  // seconds
}

void ActEditStandBy::OnFrame() {
  const auto& [actor, actions, minDuration, maxDuration] = CustomSettingStandBy;
  if (!isPlaying || !actor || !actor->animationController || actions.empty()) return;

  const float now = EnginePropUtils::Instance().realtimeSinceStartup;
  if (nextAction && *nextAction <= now) {
    nextAction.reset();
    isActionPlanned = false;
    if (actor->animationController->IsReady() && IsStill()) PlayStandByAction();
  } else if (!nextJudgement) {
    nextJudgement = now + JudgeInterval;
  } else if (*nextJudgement <= now) {
    nextJudgement.reset();
    if (actor->animationController->IsReady()) Judge(now);
  }
}

void ActEditStandBy::Judge(float now) {
  if (!IsStill()) {
    isActionPlanned = false;
  } else if (!isActionPlanned) {
    isActionPlanned = true;
    nextAction =
        now + ACTMathUtils::Random(CustomSettingStandBy.MinDuration, CustomSettingStandBy.MaxDuration);
  }
}

bool ActEditStandBy::IsStill() const {
  const ACTAnimationController& animation = *CustomSettingStandBy.Actor->animationController;
  return animation.GetSpeed() == 0 && animation.GetSpeedX() == 0;
}

void ActEditStandBy::PlayStandByAction() const {
  const auto& actions = CustomSettingStandBy.ActionIdList;
  const int32_t index = ACTMathUtils::Random(0, static_cast<int32_t>(actions.size()));
  CustomSettingStandBy.Actor->animationController->PlayAction(actions.at(index));
}

void ActEditStandBy::StopStandByAction() const {
  CustomSettingStandBy.Actor->animationController->ReturnReady();
}
