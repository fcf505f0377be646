#pragma once

#include <cstdint>

#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "world/entity/position_upload.h"

// Tells the server where the player is, every few frames while he moves.
class PlayerSyncPosManager final : public platform::Object {
 public:
  static PlayerSyncPosManager& GetInstance() { return platform::Singleton<PlayerSyncPosManager>(); }

  // The player may come again without having left.
  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();

  void SetSyncPosState(bool newState) { isOn = newState; }  // off until the scripts want it
  void SetSyncPosSpaceFrame(int32_t frames) { spaceFrame = frames; }

 private:
  void Update();
  void SyncPos();

  bool isOn = false;
  int32_t spaceFrame = 6;  // counts from the next check on
  world::FrameCount frames;
  world::MoveWatch watch;
};
