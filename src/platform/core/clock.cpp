#include "platform/core/clock.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <ctime>
#include <optional>

#include "platform/core/error.h"
#include "platform/core/singleton.h"

namespace platform {
namespace {
using namespace std::chrono;

constexpr float MostTimeScale = 100;  // or a slip in a script could take game time beyond what timers count

struct FrameTimes {
  float scale = 1;
  double delta = 0;
  double gameTime = 0;
  double realDelta = 0;
  double realTime = 0;
  int64_t frameCount = 0;
};

struct RunningTime {
  std::optional<steady_clock::time_point> followsSince;
  std::atomic<microseconds> lead{};  // what steps and `Spend` have added

  microseconds Now() const {
    return lead.load() + (followsSince ? floor<microseconds>(steady_clock::now() - *followsSince) : 0us);
  }
  void Add(microseconds time) { lead = lead.load() + std::max(time, 0us); }
};

seconds SystemUtcOffset() {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return seconds(local.tm_gmtoff);
}

struct WallTime {
  std::atomic<microseconds> atStart =
      floor<microseconds>(system_clock::now().time_since_epoch()) - RunningClock::Now();
  std::atomic<seconds> utcOffset = SystemUtcOffset();
};

// Rounded, or frames of whole milliseconds would lose one now and then.
microseconds ToMicroseconds(double time) { return round<microseconds>(duration<double>(time)); }

void CheckSpan(double time) {
  constexpr double Century = 100 * 365 * 24 * 3600.0;
  if (!(time >= 0 && time < Century)) throw Error("a clock cannot move by {} seconds", time);
}
}  // namespace

float Clock::Delta() { return static_cast<float>(Singleton<FrameTimes>().delta); }
double Clock::GameTime() { return Singleton<FrameTimes>().gameTime; }
float Clock::RealDelta() { return static_cast<float>(Singleton<FrameTimes>().realDelta); }
double Clock::RealTime() { return Singleton<FrameTimes>().realTime; }
int64_t Clock::FrameCount() { return Singleton<FrameTimes>().frameCount; }
float Clock::TimeScale() { return Singleton<FrameTimes>().scale; }

void Clock::SetTimeScale(float scale) {
  if (!std::isfinite(scale)) throw Error("the time scale cannot be {}", scale);
  Singleton<FrameTimes>().scale = std::clamp(scale, 0.0f, MostTimeScale);
}

void Clock::Advance(double realSeconds) {
  CheckSpan(realSeconds);
  FrameTimes& times = Singleton<FrameTimes>();
  ++times.frameCount;
  times.realDelta = realSeconds;
  times.realTime += times.realDelta;
  times.delta = realSeconds * times.scale;
  times.gameTime += times.delta;

  RunningTime& running = Singleton<RunningTime>();
  running.Add(ToMicroseconds(times.realTime) - running.Now());
}

int64_t Clock::WholeMs(double seconds) { return floor<milliseconds>(ToMicroseconds(seconds)).count(); }

microseconds RunningClock::Now() { return Singleton<RunningTime>().Now(); }

int32_t RunningClock::TicksMs() {
  constexpr milliseconds AtStart = days(20);  // the clock wraps after 24.9 days
  return static_cast<int32_t>((AtStart + floor<milliseconds>(Now())).count());
}

void RunningClock::FollowTheSystem() {
  RunningTime& running = Singleton<RunningTime>();
  if (!running.followsSince) running.followsSince = steady_clock::now();
}

void RunningClock::Spend(double time) {
  CheckSpan(time);
  Singleton<RunningTime>().Add(ToMicroseconds(time));
}

Stopwatch Stopwatch::StartNew() {
  Stopwatch stopwatch;
  stopwatch.Start();
  return stopwatch;
}

void Stopwatch::Start() {
  Stop();
  startedAt = RunningClock::Now();
  running = true;
}

void Stopwatch::Stop() {
  measured = Elapsed();
  running = false;
}

microseconds Stopwatch::Elapsed() const {
  return measured + (running ? RunningClock::Now() - startedAt : 0us);
}

WallClock::Utc WallClock::UtcNow() {
  return Utc(floor<milliseconds>(Singleton<WallTime>().atStart.load() + RunningClock::Now()));
}

WallClock::Local WallClock::LocalNow() { return Local(UtcNow().time_since_epoch() + UtcOffset()); }

seconds WallClock::UtcOffset() { return Singleton<WallTime>().utcOffset; }

void WallClock::Set(Utc now, seconds utcOffset) {
  WallTime& wall = Singleton<WallTime>();
  wall.atStart = now.time_since_epoch() - RunningClock::Now();
  wall.utcOffset = utcOffset;
}
}  // namespace platform
