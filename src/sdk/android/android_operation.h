#pragma once

#include <string_view>
#include <variant>

#include "sdk/android/host_call.h"

namespace sdk {
// How the managers of Android do an operation.
struct AndroidOperation {
  // Null for one that does there what it does without an SDK.
  static const AndroidOperation* Find(std::string_view name);

  Value Run(const Request& request) const;

  std::string_view name;
  std::variant<HostCall, LogLine, HostField, HostFlag, Value (*)(const Request&)> way;
};
}  // namespace sdk
