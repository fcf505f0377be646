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
  const std::string CSCALL_ON_RECONNECT_ASK = Text(11177);
  const std::string CSCALL_ON_CONNECTION_LOST = Text(11178);
  const std::string CSCALL_ON_RECONNECT_SUCCEEDED = Text(11179);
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
  if (ServerProxy::Refused()) return;  // nothing is lost that the scripts don't know of
  if (!IsSilent()) return LeaveToScripts();
  TryUnasked();
}

void NetSocketManager::OnReconnectFailed() {
  if (!IsSilent() || silentRetriesLeft == 0) return LeaveToScripts();
  --silentRetriesLeft;
  SetTimer(RetryDelayMs, Action<>::Of<&NetSocketManager::TryUnasked>(this));
}

void NetSocketManager::OnReConnectRejected() { CallScripts(&ScriptFunctions::CSCALL_ON_CONNECTION_LOST); }

void NetSocketManager::OnReConnectSucceeded() {
  silentRetriesLeft = SilentRetries;
  CallScripts(&ScriptFunctions::CSCALL_ON_RECONNECT_SUCCEEDED);
}

void NetSocketManager::TryUnasked() {
  ClearTimer();
  TimerHeap::AddTimer(AttemptDelayMs, 0, Action<>::Of<&NetSocketManager::ReConnectIfDown>(this));
}

// A hand-over closes one line and opens the next. Until that stands or has failed, the attempt waits.
void NetSocketManager::ReConnectIfDown() {
  if (ServerProxy::Connected() || ServerProxy::Refused()) return;
  if (!ServerProxy::Connecting()) return ReConnect();
  SetTimer(AttemptDelayMs, Action<>::Of<&NetSocketManager::ReConnectIfDown>(this));
}

void NetSocketManager::LeaveToScripts() const {
  CallScripts(enableConnect ? &ScriptFunctions::CSCALL_ON_RECONNECT_ASK
                            : &ScriptFunctions::CSCALL_ON_CONNECTION_LOST);
}

void NetSocketManager::SetTimer(uint32_t delayMs, Action<> action) {
  ClearTimer();
  reconnectTimerID = TimerHeap::AddTimer(delayMs, 0, std::move(action));
}

void NetSocketManager::ClearTimer() { TimerHeap::DelTimer(std::exchange(reconnectTimerID, 0)); }
