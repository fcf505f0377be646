#pragma once

#include <cstdint>
#include <string>

#include "platform/core/device.h"
#include "platform/core/singleton.h"

// What the game reads in place of asking the platform.
struct EnginePropUtils {
  static EnginePropUtils& Instance() { return platform::Singleton<EnginePropUtils>(); }

  // Real time since start-up, as last copied.
  static double Now() { return Instance().realtimeSinceStartup; }

  // The start-up driver calls this first in each frame.
  void CopyClocks();

  // As they were at first use. Any thread may read them.
  const platform::RuntimePlatform Platform = platform::Device::Instance().platform;
  const bool IsEditor = platform::Device::Instance().isEditor;
  const std::string DeviceModel = platform::Device::Instance().model;
  const std::string OperatingSystem = platform::Device::Instance().operatingSystem;
  const int32_t SystemMemorySize = platform::Device::Instance().memoryMb;
  const std::string DeviceUniqueIdentifier = platform::Device::Instance().uniqueId;

  // In seconds, as last copied. Main thread only.
  float deltaTime = 0;  // game time
  double realtimeSinceStartup = 0;
  double time = 0;  // game time
};
