#include "foundation/system/network_addresses.h"

#include <fmt/ranges.h>

namespace foundation {
std::string FindClientIp(std::span<const platform::NetworkInterface> interfaces) {
  std::string address;
  for (const platform::NetworkInterface& interface : interfaces) {
    if (!interface.ipv4Addresses.empty()) address = interface.ipv4Addresses.back();
  }
  return address;
}

std::string FindHardwareAddress(std::span<const platform::NetworkInterface> interfaces) {
  for (const platform::NetworkInterface& interface : interfaces) {
    if (!interface.hardwareAddress.empty() || interface.description == "en0")
      return fmt::format("{:02X}", fmt::join(interface.hardwareAddress, ""));
  }
  return {};
}
}  // namespace foundation
