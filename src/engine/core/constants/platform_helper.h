#pragma once

#include <cstdint>

enum class PlatformMode : int32_t { PC, MOBILE, EDITOR };

// How the client is played. That follows from the platform, until somebody sets it. Main thread only.
class PlatformHelper {
 public:
  static PlatformMode GetPlatformMode();
  static void SetPlatformMode(PlatformMode mode);

  static bool InPlatformMode(PlatformMode mode) { return GetPlatformMode() == mode; }
  static bool InPCPlatform() { return InPlatformMode(PlatformMode::PC); }
  static bool InTouchPlatform() { return InPlatformMode(PlatformMode::MOBILE); }
  static bool InEditorPlatform() { return InPlatformMode(PlatformMode::EDITOR); }
};
