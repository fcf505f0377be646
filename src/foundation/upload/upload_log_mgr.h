#pragma once

#include <string>
#include <vector>

#include "platform/data/ordered_map.h"

// The operations log: tells the operator of start-up and game events. Main thread only.
class UploadLogMgr {
 public:
  static UploadLogMgr& GetInstance();

  // One event: key, value, key, value. Nothing is sent while the cfg names no address. The sending itself is
  // not built yet, and says so.
  void UploadLog(const std::vector<std::string>& data) const;
  // What each event tells of its sender. Not built yet.
  platform::OrderedMap<std::string, std::string> logHead() const;
};
