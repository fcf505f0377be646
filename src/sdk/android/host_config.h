#pragma once

#include <string>
#include <string_view>

#include "foundation/log/logger_helper.h"
#include "platform/host/host.h"

namespace sdk {
// The class of the host whose fields hold the state of the login and the facts of the platform.
inline platform::HostObject HostConfig() { return platform::HostObject::Class("com.valtrin.utils.Config"); }

// One of its texts. Empty if that is null.
inline std::string ReadText(std::string_view field) {
  return HostConfig().GetField<std::optional<std::string>>(field).value_or("");
}

// A value that may be missing. Then there is an error line, and the result is that of `T()`.
template <class T> T ReadLogged(std::string_view field) {
  try {
    return HostConfig().GetField<T>(field);
  } catch (const platform::HostError& error) {
    LoggerHelper::Except(error);
    return T();
  }
}
}  // namespace sdk
