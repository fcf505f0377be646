#include "config/lookups/row_fetch.h"

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"

namespace config {
void MissingRow::Report(int32_t id) const {
  if (rule == Logged || (rule == LoggedInEditor && EnginePropUtils::Instance().IsEditor))
    LoggerHelper::Error(format, id);
}
}  // namespace config
