#include "combat/range/pick_up_skill_control.h"

#include "platform/core/not_built.h"

using platform::NotBuilt;

void PickUpSkillControl::DrawPickUpByRangeType(const SkillRun& /*run*/, const platform::Matrix& /*source*/,
                                               int32_t /*type*/, const std::vector<int32_t>& /*sizes*/) {
  NotBuilt::Log("PickUpSkillControl.DrawPickUpByRangeType");
}

void PickUpSkillControl::ClosePickUpRange(const SkillRun& /*run*/) {
  NotBuilt::Log("PickUpSkillControl.ClosePickUpRange");
}
