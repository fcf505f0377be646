#pragma once

#include <cstdint>

#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/core/singleton.h"

// Keeps the client's copy of the server's clock true while the player is in the world. In between the copy
// runs on by itself.
class PlayerTimerManager final : public platform::Object {
 public:
  static PlayerTimerManager& GetInstance() { return platform::Singleton<PlayerTimerManager>(); }

  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();

  // The server's answer.
  void SyncTimeResp(uint64_t serverTimeMs);
};
