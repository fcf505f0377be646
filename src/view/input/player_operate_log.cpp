#include "view/input/player_operate_log.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/core/utilities/screen_utils.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/log/time_stamp.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/number_text.h"
#include "net/proxy/send_cache.h"

using namespace platform;

namespace {
// "12:31:00-500"
std::string TimeOfDay() {
  constexpr size_t DateLength = std::string_view("2026-12-26 ").size();
  return foundation::TimeStamp(WallClock::LocalNow(), '-').substr(DateLength);
}
}  // namespace

PlayerOperateLog::PlayerOperateLog() {
  const auto configured =
      foundation::TryParseNumber<int32_t>(SystemConfig::GetValueInCfg("SendPlayerLogNum"));
  sendNum = configured.value_or(sendNum);
  const EnginePropUtils& device = EnginePropUtils::Instance();
  Add("DEVICE_INFO", fmt::format("{},{}", device.DeviceModel, device.SystemMemorySize));
  AddPlace(SCREENSIZE, ScreenUtils::GetSize());
}

void PlayerOperateLog::SetPlayerOperateLogOpen(bool isOpen) {
  constexpr int32_t IntervalMs = 1000;
  TimerHeap::DelTimer(std::exchange(timer, TimerHeap::INVALID_ID));
  if (isOpen) timer = TimerHeap::AddTimer(0, IntervalMs, Action<>::Of<&PlayerOperateLog::HandleLog>(this));
}

// ---- It takes records ----

void PlayerOperateLog::Down(Finger& finger, Vector2 position) {
  if (!IsOpen()) return;
  finger.position = position;
  AddPlace(finger.down, position);
}

void PlayerOperateLog::Up(Finger& finger, Vector2 position) {
  if (!IsOpen()) return;
  finger.position.reset();
  AddPlace(finger.up, position);
}

// A slow movement leaves no records, however far it leads: each step counts by itself.
void PlayerOperateLog::Drag(Finger& finger, Vector2 position) {
  constexpr float SecondsBetween = 0.2f, Pixels = 10;
  if (!IsOpen()) return;
  const std::optional<Vector2> last = std::exchange(finger.position, position);
  const double now = EnginePropUtils::Now();
  if (!last || Distance(*last, position) <= Pixels || now - finger.lastDrag <= SecondsBetween) return;
  finger.lastDrag = now;
  AddPlace(finger.drag, position);
}

void PlayerOperateLog::Click(Vector2 position) {
  if (IsOpen()) AddPlace(CLICK, position);
}

void PlayerOperateLog::AddPlayerOperateLog(std::string_view name, std::string_view content, bool forceWrite) {
  if (!IsOpen() && !forceWrite) return;
  HasPlace(name) ? AddPlace(name, {}) : Add(name, content);
}

// The server reads a place behind these names, whoever has added the record.
bool PlayerOperateLog::HasPlace(std::string_view name) const {
  const std::string_view names[] = {SCREENSIZE, CLICK,       first.down, first.up,
                                    first.drag, second.down, second.up,  second.drag};
  return std::ranges::find(names, name) != std::end(names);
}

void PlayerOperateLog::AddPlace(std::string_view name, Vector2 position) {
  Add(name, fmt::format("{},{}", foundation::NumberText(position.x), foundation::NumberText(position.y)));
}

void PlayerOperateLog::Add(std::string_view name, std::string_view content) {
  records.push_back(fmt::format("{}:{},{}@", name, content, TimeOfDay()));
}

// ---- The server gets them ----

void PlayerOperateLog::HandleLog() {
  constexpr size_t LongestText = SendCache::CACHE_BUFF_LEN / 2;  // leaves room there for other calls
  if (!VornWorld::Player()) return;
  std::string batch;
  const auto send = [&batch] { VornWorld::RpcCall("write_client_log_req", {std::exchange(batch, {})}); };
  for (int32_t left = sendNum; left > 0 && !records.empty(); --left) {
    if (!batch.empty() && batch.size() + records.front().size() > LongestText) send();
    batch += records.front();
    records.pop_front();
  }
  if (!batch.empty()) send();
}
