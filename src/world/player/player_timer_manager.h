#pragma once

#include <chrono>
#include <cstdint>
#include <utility>

#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/core/singleton.h"

// Keeps the client's copy of the server's clock true while the player is in the world. In between the copy
// runs on by itself.
class PlayerTimerManager final : public platform::Object {
 public:
  static PlayerTimerManager& GetInstance() { return platform::Singleton<PlayerTimerManager>(); }

  // The player may come again without having left.
  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();

  // Asks the server for its time, but not twice within 2 s.
  void SyncServerTimeReq();
  // The server's answer.
  void SyncTimeResp(uint64_t serverTimeMs);
  // Is called once, after the next answer, in place of the callback before it.
  void SetSyncTimeCallback(platform::Action<> callback) { whenSynced = std::move(callback); }
  // `Global::localTimeStamp` begins anew with the next answer.
  void RefreshLocalTimeStamp();

  // What the clocks show where the server stands. Before its first answer that is the year 1970.
  static std::chrono::sys_seconds GetNowServerDateTime();
  static int32_t GetCurrentSecond();  // of the day
  static int32_t GetNowServerMillisecond();

  // Whether the connection closes when the server has been silent for too long.
  static void enableNetTimeoutCheck(bool isOn);

 private:
  void SimulateServerTimeHandler();

  uint32_t syncTimer = 0, clockTimer = 0;  // 0 while they stand
  double lastRequest = 0;                  // real time
  platform::Action<> whenSynced;
};
