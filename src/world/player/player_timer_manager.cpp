#include "world/player/player_timer_manager.h"

#include "config/lookups/global_params_helper.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/number_text.h"
#include "foundation/time/game_time_util.h"
#include "foundation/time/global.h"
#include "foundation/time/timer_heap.h"
#include "net/proxy/server_proxy.h"
#include "net/transport/tcp_client_worker.h"
#include "platform/core/clock.h"
#include "view/input/stick_states.h"

using namespace std::chrono;
using platform::Action;

namespace {
constexpr int32_t TimeoutParameter = 80;  // milliseconds
constexpr uint64_t Second = 1000;         // in ms
}  // namespace

void PlayerTimerManager::OnPlayerEnterWorld() {
  constexpr int32_t IntervalMs = 60'000;
  if (syncTimer == 0)
    syncTimer = TimerHeap::AddTimer(IntervalMs, IntervalMs,
                                    Action<>::Of<&PlayerTimerManager::SyncServerTimeReq>(this));
  enableNetTimeoutCheck(true);
  Global::Instance().localTimeZone = duration_cast<hours>(platform::WallClock::UtcOffset()).count();
}

void PlayerTimerManager::OnPlayerLeaveWorld() {
  TimerHeap::DelTimer(std::exchange(syncTimer, 0));
  TimerHeap::DelTimer(std::exchange(clockTimer, 0));
}

// A request that finds no connection counts, too.
void PlayerTimerManager::SyncServerTimeReq() {
  constexpr float LeastGap = 2;  // seconds
  const double now = EnginePropUtils::Now();
  if (now - lastRequest < LeastGap) return;
  lastRequest = now;
  if (!ServerProxy::Connected()) return;
  const uint64_t stamp = Global::serverTimeStamp();
  if (GMState::Instance().showheartbeatinfo) LoggerHelper::Info("sync_time_req, timeStamp = {0}.", stamp);
  VornWorld::RpcCall("sync_time_req", {stamp});
}

void PlayerTimerManager::SyncTimeResp(uint64_t serverTimeMs) {
  Global::SetServerTimeStamp(serverTimeMs);
  if (clockTimer == 0)
    clockTimer =
        TimerHeap::AddTimer(0, Second, Action<>::Of<&PlayerTimerManager::SimulateServerTimeHandler>(this));
  std::exchange(whenSynced, nullptr)();
  whenSynced = nullptr;  // a callback that it has set itself is forgotten, too
}

void PlayerTimerManager::RefreshLocalTimeStamp() {
  Global::RefreshLocalTimeStamp();
  SyncServerTimeReq();
}

void PlayerTimerManager::SimulateServerTimeHandler() {
  constexpr uint64_t StepSeconds = 15;  // in which `currentSecond` moves on
  if (Global::serverTimeStamp() / Second % StepSeconds == 0)
    Global::Instance().currentSecond = GetCurrentSecond();
}

sys_seconds PlayerTimerManager::GetNowServerDateTime() {
  return GameTimeUtil::ServerTimeStamp2UtcTime(Global::serverTimeStamp() / Second);
}

int32_t PlayerTimerManager::GetCurrentSecond() {
  const sys_seconds now = GetNowServerDateTime();
  return (now - floor<days>(now)).count();
}

int32_t PlayerTimerManager::GetNowServerMillisecond() { return Global::serverTimeStamp() % Second; }

void PlayerTimerManager::enableNetTimeoutCheck(bool isOn) {
  int32_t& timeoutMs = TCPClientWorker::CLOSE_TIMEOUT();
  try {
    timeoutMs = foundation::ParseNumber<int32_t>(global_params_helper::GetGlobalParam(TimeoutParameter));
  } catch (const std::exception& error) {
    LoggerHelper::Error("the time-out of the connection stays at {0} ms: {1}", timeoutMs, error.what());
  }
  ServerProxy::Instance().enableTimeout(isOn);
  LoggerHelper::Info("[网络超时设置] closeTimeout:{0}ms,检查开启状态:{1}", timeoutMs, isOn);
}
