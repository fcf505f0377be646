#include "graphics/quality/fps_util.h"

#include <set>

#include "foundation/system/engine_prop_utils.h"

namespace {
constexpr float IntervalSeconds = 0.5f;
constexpr int32_t RatesPerAverage = 60;
constexpr float LowRate = 20;

struct Pauses {
  std::set<int32_t> keys;
};
}  // namespace

void FPSUtil::InitPauseState(const std::vector<int32_t>& /*keys*/, bool /*isPaused*/) {
  platform::Singleton<Pauses>().keys.clear();
}

void FPSUtil::SetPauseState(int32_t key, bool isPaused) {
  std::set<int32_t>& paused = platform::Singleton<Pauses>().keys;
  if (isPaused) {
    paused.insert(key);
  } else {
    paused.erase(key);
  }
}

void FPSUtil::OnFirstFrame() { intervalBegin = EnginePropUtils::Now(); }

void FPSUtil::OnFrame() {
  if (!platform::Singleton<Pauses>().keys.empty()) return;
  ++frames;
  const double now = EnginePropUtils::Now();
  if (now <= intervalBegin + IntervalSeconds) return;
  Shared().fps = frames / (now - intervalBegin);
  frames = 0;
  intervalBegin = now;
  AddToAverage(Shared().fps);
}

void FPSUtil::AddToAverage(float fps) {
  sumOfRates += fps;
  if (++rateCount < RatesPerAverage) return;
  Shared().averageFps = sumOfRates / rateCount;
  Shared().lowFps = Shared().averageFps < LowRate;
  sumOfRates = 0;
  rateCount = 0;
}
