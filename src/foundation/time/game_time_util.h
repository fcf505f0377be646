#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/core/clock.h"

// Between the server's stamps, in whole seconds since 1970, and the calendar, by the time zones of `Global`.
// A date that would lie outside the years 1 to 9999 raises.
class GameTimeUtil {
 public:
  // What the clocks show where the server stands, and what they show where the device is.
  static std::chrono::sys_seconds ServerTimeStamp2UtcTime(int64_t stamp);
  static std::chrono::sys_seconds ServerTimeStamp2LocalTime(uint64_t stamp);
  static int64_t ServerTimeStamp2LocalTimeStamp(int64_t stamp);

  // The way back from `ServerTimeStamp2UtcTime`. Half a second goes to the even neighbour. A local time is
  // taken as it reads.
  static int64_t UtcTime2ServerTimeStamp(platform::WallClock::Utc time);
  static int64_t UtcTime2ServerTimeStamp(platform::WallClock::Local time);
  // "2024-02-29", "2024/2/29 8:30" or "2024-02-29 08:30:15". Raises for any other text.
  static int64_t DateTime2ServerTimeStamp(std::string_view text);

  // Raises for a date or a time of day that does not exist.
  static std::chrono::sys_seconds GetUtcTime(int year, int month, int day, int hour, int minute, int second);

  // A duration, with "dd", "hh", "mm" and "ss". Without "dd" the whole days are left out.
  static std::string ToUniversalTime(int32_t seconds, std::string_view pattern = "hh:mm:ss");

  // The next three are in the device's time zone. The pattern knows "yyyy" and "MM", too.
  static std::string ToLocalTime(int64_t stamp, std::string_view pattern = "yyyy-MM-dd hh:mm:ss");
  // Monday is 1, Sunday 7.
  static int GetDayOfWeek(int64_t stamp);
  // The moment at which the next month begins.
  static std::chrono::local_seconds GetEndDateOfMonth(int64_t stamp);

  // Each `placeholder` becomes the value, with a "0" before a single digit.
  static std::string Replace(std::string_view text, std::string_view placeholder, int32_t value);
};
