#pragma once

#include <cstdint>

#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"

// Tells the server where the player is, every few frames while he moves.
class PlayerSyncPosManager final : public platform::Object {
 public:
  static PlayerSyncPosManager& GetInstance() { return platform::Singleton<PlayerSyncPosManager>(); }

  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();

  void SetSyncPosState(bool isOn) { state = isOn; }  // off until the scripts want it
  void SetSyncPosSpaceFrame(int32_t frames) { spaceFrame = frames; }

 private:
  bool state = false;
  int32_t spaceFrame = 6;
};
