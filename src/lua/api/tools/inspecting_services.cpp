#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/core/update/update_register.h"
#include "foundation/time/timer_heap.h"
#include "lua/api/tools/inspectors.h"
#include "net/proxy/remote_proxy.h"
#include "platform/data/ordered_map.h"
#include "resource/pool/asset_status.h"

namespace inspecting {
namespace {
// Timers that will go on, those in their last round, and the rest.
enum class TimerKind { Lasting, Last, Used };

TimerKind KindOf(const TimerVAData& timer) {
  if (timer.interval <= 0 || timer.remaincount == 0) return TimerKind::Used;
  return timer.remaincount >= 2 ? TimerKind::Lasting : TimerKind::Last;
}

constexpr struct {
  TimerKind kind;
  const char* title;
  platform::Color color;
  const char* line;  // of the name, what remains, the uses and the interval
} TimerSections[] = {
    {TimerKind::Lasting, "Timer State remaincount > 0:", Red, "{} : ({}/{}){}"},
    {TimerKind::Last, "Timer State v.interval > 0 && v.remaincount != 0:", Yellow, "{} : ({}/{}) {}"},
    {TimerKind::Used, "Timer State used:", White, "{} : ({}/ {}) {}"},
};

// What stands before the first "$" of a line.
std::string_view GroupOf(std::string_view line) { return line.substr(0, line.find('$')); }
}  // namespace
}  // namespace inspecting

void InspectingNetState::Tell(List& sections) {
  using namespace inspecting;
  const TCPClientWorker& connection = RemoteProxy::Instance().worker;
  AddLines<TCPClientWorker>(
      {{"tcp Connected:", &TCPClientWorker::Connected}, {"tcp isReceiving:", &TCPClientWorker::isReceiving}},
      connection, AddSection(sections, "Net State:", White));
  for (const auto& [kind, title, color, line] : TimerSections) {
    Lines& lines = AddSection(sections, title, color);
    for (const auto& [name, timer] : TimerHeap::timerDataList()) {
      if (KindOf(timer) == kind)
        lines.push_back(
            fmt::format(fmt::runtime(line), name, timer.remaincount, timer.usecount, timer.interval));
    }
  }
  Lines& updates = AddSection(sections, "UpdateRegister State:", Yellow);
  for (const auto& [name, caller] : UpdateRegister::GetInstance().updateDelegates())
    updates.push_back(fmt::format("{}:{}", name, caller ? caller->onUpdate.Count() : 0));
}

void InspectingObjectPool::Tell(List& sections) {
  using namespace inspecting;
  Lines& loads = AddSection(sections, 20080, White);
  loads.push_back(a10001::GetString(20081) + ToText(AssetStatus::GetLoadingAssetCount()));
  for (const auto& [path, count] : AssetStatus::GetAssetLoadedCountSet())
    loads.push_back(fmt::format("{}:{}", path, count));

  Lines& references = AddSection(sections, 20082, Green);
  std::string group;
  for (const auto& [path, count] : AssetStatus::GetAssetReferenceCountDict()) {
    std::string line = fmt::format("{} : {}", path, count);
    if (GroupOf(line) != group) references.push_back(fmt::format("{}:", group = GroupOf(line)));
    references.push_back(std::move(line));
  }
}
