#pragma once

#include <cstdint>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/hook.h"
#include "platform/core/object.h"
#include "platform/core/singleton.h"

// Decides what follows when the connection closes or a reconnect has ended: it tries again by itself, or a
// function of the scripts takes over. It comes into being when somebody first asks for it, and hears of
// nothing before. Main thread only.
class NetSocketManager : public platform::Object {
 public:
  // Attempts that follow a first one that has failed, before the scripts are asked. Only a reconnect that
  // succeeds refills them.
  static constexpr uint32_t SilentRetries = 5;

  // Calls a global function of the scripts without arguments. The Lua driver sets it; before that there is
  // nobody to ask.
  static inline platform::Hook<void(std::string_view function)> CallFunction{"NetSocketManager.CallFunction",
                                                                             platform::WhenUnset::StaySilent};

  static NetSocketManager& GetInstance() { return platform::Singleton<NetSocketManager>(); }
  NetSocketManager();

  void IsEnableReconnect(bool enable) { enableConnect = enable; }
  // Reconnects in a second, also where a line stands. Nothing stops that any more.
  void OnTryLink();
  // The player is back at the login. Drops the retry that waits after a failed attempt.
  void OnReturnLogin() { ClearTimer(); }

  bool silentReConnect = false;

 private:
  void OnNetClose();
  void OnReconnectFailed();
  void OnReConnectRejected();
  void OnReConnectSucceeded();

  bool IsSilent() const { return enableConnect && silentReConnect; }
  // Like `OnTryLink`, but it leaves a line alone that stands again.
  void TryUnasked();
  void ReConnectIfDown();
  void LeaveToScripts() const;
  // Sets the one timer, which a return to the login drops.
  void SetTimer(uint32_t delayMs, platform::Action<> action);
  void ClearTimer();

  bool enableConnect = false;
  uint32_t silentRetriesLeft = SilentRetries;
  uint32_t reconnectTimerID = 0;
};
