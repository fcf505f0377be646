#include "net/proxy/net_socket_manager.h"

#include <utility>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/time/timer_heap.h"
#include "net/proxy/server_proxy.h"

using platform::Action;

namespace {
constexpr uint32_t AttemptDelayMs = 1000;
constexpr uint32_t RetryDelayMs = 10'000;

struct ScriptFunctions : foundation::Names<ScriptFunctions> {
  const std::string AskToReconnect = Text(11177);
  const std::string ConnectionLost = Text(11178);
  const std::string Reconnected = Text(11179);
};

void CallScripts(const std::string ScriptFunctions::*function) {
  NetSocketManager::CallFunction(ScriptFunctions::Instance().*function);
}

void ReConnect() { ServerProxy::Instance().ReConnect(); }
}  // namespace

NetSocketManager::NetSocketManager() {
  const RPCEvents& events = RPCEvents::Instance();
  using Self = NetSocketManager;
  EventDispatcher::AddEventListener<&Self::OnNetClose>(events.NetStatusEventClose, this);
  EventDispatcher::AddEventListener<&Self::OnReconnectFailed>(events.ReConnectFailed, this);
  EventDispatcher::AddEventListener<&Self::OnReConnectRejected>(events.ReConnectRejected, this);
  EventDispatcher::AddEventListener<&Self::OnReConnectSucceeded>(events.ReConnectSucceeded, this);
}

void NetSocketManager::OnTryLink() {
  ClearTimer();
  TimerHeap::AddTimer(AttemptDelayMs, 0, Action<>::Of<&ReConnect>());
}

void NetSocketManager::OnNetClose() {
  if (!IsSilent()) return LeaveToScripts();
  TryUnasked();
}

void NetSocketManager::OnReconnectFailed() {
  if (!IsSilent() || tryReConnectLimitTime == 0) return LeaveToScripts();
  --tryReConnectLimitTime;
  SetTimer(RetryDelayMs, Action<>::Of<&NetSocketManager::TryUnasked>(this));
}

void NetSocketManager::OnReConnectRejected() { CallScripts(&ScriptFunctions::ConnectionLost); }

void NetSocketManager::OnReConnectSucceeded() {
  tryReConnectLimitTime = RECONNECT_LIMIT_TIME;
  CallScripts(&ScriptFunctions::Reconnected);
}

void NetSocketManager::TryUnasked() {
  ClearTimer();
  TimerHeap::AddTimer(AttemptDelayMs, 0, Action<>::Of<&NetSocketManager::ReConnectIfDown>(this));
}

// A hand-over closes one line and opens the next. Until that stands or has failed, the attempt waits.
void NetSocketManager::ReConnectIfDown() {
  if (ServerProxy::Connected()) return;
  if (!ServerProxy::Connecting()) return ReConnect();
  SetTimer(AttemptDelayMs, Action<>::Of<&NetSocketManager::ReConnectIfDown>(this));
}

void NetSocketManager::LeaveToScripts() const {
  CallScripts(enableConnect ? &ScriptFunctions::AskToReconnect : &ScriptFunctions::ConnectionLost);
}

void NetSocketManager::SetTimer(uint32_t delayMs, Action<> action) {
  ClearTimer();
  reconnectTimerID = TimerHeap::AddTimer(delayMs, 0, std::move(action));
}

void NetSocketManager::ClearTimer() { TimerHeap::DelTimer(std::exchange(reconnectTimerID, 0)); }
