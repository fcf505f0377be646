#include "foundation/log/time_stamp.h"

#include <fmt/core.h>

namespace foundation {
std::string TimeStamp(platform::WallClock::Local time, char mark) {
  using namespace std::chrono;
  const year_month_day day(floor<days>(time));
  const hh_mm_ss clock(time - floor<days>(time));
  return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}{}{:03}", int{day.year()}, unsigned{day.month()},
                     unsigned{day.day()}, clock.hours().count(), clock.minutes().count(),
                     clock.seconds().count(), mark, clock.subseconds().count());
}
}  // namespace foundation
