#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/scene/built_in.h"

namespace foundation {
// A built-in text. A missing one is empty, with an error line of `Log`: `DriverLogger` or `LoggerHelper`.
template <class Log> std::string LoadStringFromResource(std::string_view name) {
  std::optional<std::string> text = platform::BuiltIn::Text(name);
  if (!text) Log::Error("{0} open error", name);
  return std::move(text).value_or("");
}
}  // namespace foundation
