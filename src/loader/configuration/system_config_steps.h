#pragma once

#include "foundation/system/system_config.h"
#include "platform/core/delegate.h"

namespace loader {
// The steps that fill `SystemConfig`, from the system-config files and from the cfg table. The loading screen
// must be installed. Main thread only.
class SystemConfigSteps {
 public:
  // `result`: the configuration can be used. `downloadCfgResult`: no download of a cfg file has failed.
  using Callback = platform::Action<bool /*result*/, bool /*downloadCfgResult*/>;

  // Makes `table` the cfg table, which it may be already, and fills paths and fields. `callback` runs once:
  // inside the call, unless the table asks for the shipped cfg file too. Failures are logged and answered.
  static void Init(const foundation::CfgTable& table, Callback callback) { DoInit(table, callback); }
  static void DoInit(const foundation::CfgTable& table, Callback callback);

  // Where the table names a chain of files for this channel, `DoInit` runs again with that chain's table;
  // else `callback` runs at once. After a failed download the old table stands.
  static void InitForChangeChannel(Callback callback);

  // Ends the rotation of tips for good.
  static void StopLoadingFloatTipShow();
};
}  // namespace loader
