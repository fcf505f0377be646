#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace platform {
// The numbers are known to scripts and servers. Any other may be set; start-up then does nothing.
enum class RuntimePlatform : int32_t {
  MacEditor = 0,
  MacPlayer = 1,
  WindowsPlayer = 2,
  WindowsEditor = 7,
  IPhone = 8,
  Android = 11,
};

enum class Reachability { None, Carrier, Lan };

struct NetworkInterface {
  std::string description;
  std::vector<uint8_t> hardwareAddress;
  std::vector<std::string> ipv4Addresses;
};

// The device that the client takes itself to be on. Set these before the client starts; from then on any
// thread may read them.
struct Device {
  static Device& Instance();

  RuntimePlatform platform = RuntimePlatform::Android;
  bool isEditor = false;
  std::string model = "Headless phone";
  std::string operatingSystem = "Android OS 9 / API-28";
  int memoryMb = 4096;
  std::string uniqueId = "0123456789abcdef0123456789abcdef";
  std::string applicationId = "com.example.vorn";
  std::string runtimeVersion = "1.0.0";

  Reachability reachability = Reachability::Lan;
  std::vector<NetworkInterface> interfaces = {
      {"wlan0", {0x02, 0x00, 0x5E, 0x10, 0x00, 0x01}, {"192.0.2.10"}}};

  bool supportsImageEffects = true;
  std::vector<std::string> unsupportedTextureFormats;
};
}  // namespace platform
