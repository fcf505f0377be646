#include "combat/range/early_warning.h"

#include "platform/core/not_built.h"

void EarlyWarning::DrawEarlyWarningByRangeType(EntityCreature& /*owner*/, const platform::Matrix& /*source*/,
                                               TargetRangeType /*shape*/,
                                               const std::vector<int32_t>& /*sizes*/,
                                               const std::vector<int32_t>& /*originAdjust*/,
                                               float /*duration*/) {
  platform::NotBuilt::Log("EarlyWarning.DrawEarlyWarningByRangeType");
}
