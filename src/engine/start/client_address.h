#pragma once

#include <span>
#include <string>

#include "platform/core/device.h"

namespace engine {
// What the servers are told of the device's interfaces. Both are empty if there is none.

// The last IPv4 address of the last interface that has any.
std::string FindClientIp(std::span<const platform::NetworkInterface> interfaces);
// That of the first interface that has one, in upper-case hexadecimal digits. "en0" ends the search.
std::string FindHardwareAddress(std::span<const platform::NetworkInterface> interfaces);
}  // namespace engine
