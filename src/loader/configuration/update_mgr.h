#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "foundation/system/system_config.h"
#include "platform/core/clock.h"
#include "platform/core/delegate.h"
#include "platform/core/routine.h"
#include "platform/scene/component.h"

class DefaultConfirmBox;
class DefaultProgressBar;

// Hosts the retries of `UpdateMgr`.
class TaskBehaviour final : public platform::Component {};

// The first updater: it obtains the cfg table, then brings the two text tables and the loader's library up to
// date. It needs no timer, and logs through `DriverLogger` alone.
class UpdateMgr final : public platform::Object {
 public:
  UpdateMgr(DefaultConfirmBox& confirmBox, DefaultProgressBar& progressBar);

  // `continuation` runs once, when the table stands, `IsRunInMemory` is set from it, and the library is
  // current. A cfg that cannot be had is asked for again and again; other failures show the box.
  void Update(platform::Action<> continuation);
  void Dispose();

  static foundation::CfgTable& CfgInfoNew() { return SystemConfig::Instance().CfgNodeData; }
  static std::string GetCfgInfoUrl(std::string_view key) { return SystemConfig::GetValueInCfg(key); }
};
