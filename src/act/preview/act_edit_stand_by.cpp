#include "act/preview/act_edit_stand_by.h"

#include "act/system/act_math_utils.h"
#include "foundation/system/engine_prop_utils.h"

namespace {
constexpr float JudgeInterval = 1;  // seconds

bool IsStill(const ACTAnimationController& animation) {
  return animation.GetSpeed() == 0 && animation.GetSpeedX() == 0;
}
}  // namespace

void ActEditStandBy::OnFrame() {
  const ACTAnimationController* animation = GetAnimation();
  if (!isPlaying || !animation) return;

  const double now = EnginePropUtils::Now();
  if (nextAction && *nextAction <= now) {
    nextAction.reset();
    isActionPlanned = false;
    if (animation->IsReady() && IsStill(*animation)) PlayStandByAction();
  } else if (!nextJudgement) {
    nextJudgement = now + JudgeInterval;
  } else if (*nextJudgement <= now) {
    nextJudgement.reset();
    if (animation->IsReady()) Plan(now, IsStill(*animation));
  }
}

void ActEditStandBy::Plan(double now, bool isStill) {
  if (isStill && !isActionPlanned)
    nextAction =
        now + ACTMathUtils::Random(CustomSettingStandBy.MinDuration, CustomSettingStandBy.MaxDuration);
  isActionPlanned = isStill;
}

void ActEditStandBy::PlayStandByAction() const {
  const std::vector<int32_t>& actions = CustomSettingStandBy.ActionIdList;
  ACTAnimationController* animation = GetAnimation();
  if (!animation || actions.empty()) return;
  animation->PlayAction(actions[ACTMathUtils::Random(0, static_cast<int32_t>(actions.size()))]);
}

void ActEditStandBy::StopStandByAction() const {
  if (ACTAnimationController* animation = GetAnimation()) animation->ReturnReady();
}

ACTAnimationController* ActEditStandBy::GetAnimation() const {
  const platform::Ref<ACTActor>& actor = CustomSettingStandBy.Actor;
  return actor ? actor->animationController.get() : nullptr;
}
