#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/system/engine_prop_utils.h"
#include "platform/data/ordered_map.h"

// The traffic of remote calls: bytes by function, without the frames' heads. Only the editor counts; there,
// look at the two maps in a debugger. Main thread only.
class CommunicationStatistics {
 public:
  using Totals = platform::OrderedMap<std::string, int64_t>;

  static CommunicationStatistics& Instance();

  static void RecordRpcCallStatistics(std::string_view funcName, std::string_view message) {
    if (EnginePropUtils::Instance().IsEditor) Add(Instance().rpcCallStatistics, funcName, message);
  }
  static void RecordRpcRespStatistics(std::string_view funcName, std::string_view message) {
    if (EnginePropUtils::Instance().IsEditor) Add(Instance().rpcRespStatistics, funcName, message);
  }

  Totals rpcCallStatistics;
  Totals rpcRespStatistics;

 private:
  static void Add(Totals& totals, std::string_view funcName, std::string_view message);
};
