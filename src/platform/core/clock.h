#pragma once

#include <chrono>
#include <cstdint>

namespace platform {
// The clocks of the frame, in seconds and constant from one step to the next. Main thread only.
class Clock {
 public:
  // Game time, slowed by the time scale. Long frames are not capped.
  static float Delta();
  static double GameTime();

  // Real time since the start. As a `float` it would be 8 ms coarse after a day: subtract first.
  static float RealDelta();
  static double RealTime();
  static int64_t FrameCount();

  // Below 0 counts as 0, above 100 as 100. It reads back at once and acts from the next frame on.
  static float TimeScale();
  static void SetTimeScale(float scale);

  // The first thing that a frame does.
  static void Advance(double realSeconds);

  // The whole milliseconds in a time of this clock, also where frames of 0.1 s have added up to a bit less.
  static int64_t WholeMs(double seconds);
};

// Shows at least the frame's real time and moves on inside the frame, so that time budgets can be measured.
// This clock never goes back. Any thread may read it.
class RunningClock {
 public:
  static std::chrono::microseconds Now();
  // Milliseconds that wrap, and are already large at the start. Only differences mean something.
  static int32_t TicksMs();

  // Until this is called, only steps and `Spend` move the clock. Call it before any other thread reads.
  static void FollowTheSystem();
  static void Spend(double seconds);
};

// Measures on the running clock.
class Stopwatch {
 public:
  static Stopwatch StartNew();

  void Start();
  void Stop();
  // Back to zero, and stopped.
  void Reset() { *this = {}; }
  void Restart() { *this = StartNew(); }

  std::chrono::microseconds Elapsed() const;
  int64_t ElapsedMs() const { return Elapsed().count() / 1000; }

 private:
  std::chrono::microseconds measured{};
  std::chrono::microseconds startedAt{};
  bool running = false;
};

// Date and time of day. It starts at the system's and moves with the running clock. Any thread may use it.
class WallClock {
 public:
  using Utc = std::chrono::sys_time<std::chrono::milliseconds>;
  using Local = std::chrono::local_time<std::chrono::milliseconds>;

  static Utc UtcNow();
  static Local LocalNow();
  static std::chrono::seconds UtcOffset();
  static void Set(Utc now, std::chrono::seconds utcOffset);

  // Units of 100 ns since the beginning of year 1.
  template <class Zone> static int64_t Ticks(std::chrono::time_point<Zone, std::chrono::milliseconds> time) {
    using namespace std::chrono;
    constexpr days YearOne = sys_days(year(1) / January / 1).time_since_epoch();
    return duration<int64_t, std::ratio<1, 10'000'000>>(time.time_since_epoch() - YearOne).count();
  }
};
}  // namespace platform
