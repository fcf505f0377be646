#pragma once

#include <span>
#include <string>

#include "platform/core/device.h"

namespace foundation {
// The last IPv4 address of the last interface that has any. Empty if none has.
std::string FindClientIp(std::span<const platform::NetworkInterface> interfaces);
// The hardware address of the first interface that has one, in upper-case hexadecimal digits. "en0" ends the
// search, which may so find none.
std::string FindHardwareAddress(std::span<const platform::NetworkInterface> interfaces);
}  // namespace foundation
