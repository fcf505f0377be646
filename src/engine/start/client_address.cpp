#include "engine/start/client_address.h"

#include <fmt/ranges.h>

namespace engine {
using platform::NetworkInterface;

std::string FindClientIp(std::span<const NetworkInterface> interfaces) {
  std::string address;
  for (const NetworkInterface& interface : interfaces) {
    if (!interface.ipv4Addresses.empty()) address = interface.ipv4Addresses.back();
  }
  return address;
}

std::string FindHardwareAddress(std::span<const NetworkInterface> interfaces) {
  for (const NetworkInterface& interface : interfaces) {
    if (!interface.hardwareAddress.empty() || interface.description == "en0")
      return fmt::format("{:02X}", fmt::join(interface.hardwareAddress, ""));
  }
  return {};
}
}  // namespace engine
