/*
 * Checks, over a table of interface lists, which IP address is picked and how the hardware address
 * is found and written in hex.
 */
#include "foundation/system/network_addresses.h"

#include <gtest/gtest.h>

namespace {
TEST(NetworkAddresses, FollowTheInterfaces) {
  const platform::NetworkInterface loopback{"lo", {}, {"127.0.0.1"}};
  const platform::NetworkInterface en0{"en0", {0xA0, 1, 2, 3, 4, 5}, {"192.0.2.1", "192.0.2.2"}};
  const platform::NetworkInterface bareEn0{"en0", {}, {}};
  const platform::NetworkInterface other{"wlan0", {0, 0x5E, 2, 3, 4, 0xFF}, {"198.51.100.1"}};
  // The last IP address listed wins, so that of `other` replaces those of `en0` when it comes
  // later. The hardware address is sought from the front, and `bareEn0` ends that search with an
  // empty text although `other`, behind it, has one.
  const struct {
    std::vector<platform::NetworkInterface> interfaces;
    const char* ip;
    const char* hardwareAddress;
  } cases[] = {
      {{}, "", ""},
      {{loopback, en0}, "192.0.2.2", "A00102030405"},
      {{other, en0}, "192.0.2.2", "005E020304FF"},
      {{en0, other, bareEn0}, "198.51.100.1", "A00102030405"},
      {{loopback, bareEn0, other}, "198.51.100.1", ""},
  };
  for (const auto& [interfaces, ip, hardwareAddress] : cases) {
    EXPECT_EQ(foundation::FindClientIp(interfaces), ip);
    EXPECT_EQ(foundation::FindHardwareAddress(interfaces), hardwareAddress);
  }
}
}  // namespace
