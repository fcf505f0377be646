#pragma once

#include <memory>

#include "platform/core/singleton.h"

class VersionInfo;

struct SelectVersionController {
  static SelectVersionController& Instance() { return platform::Singleton<SelectVersionController>(); }

  std::shared_ptr<VersionInfo> LocalVersion;  // null until an open check has loaded the record
};
