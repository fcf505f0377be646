/*
 * Converts between stamps in seconds and calendar dates, and writes dates and durations into
 * patterns. Stamps become calendar times through TimeOf, which checks the range before it shifts
 * by a time zone. Texts take the other way, through ParseDateTime and GetUtcTime, to
 * UtcTime2ServerTimeStamp. The zones are read from Global at each call, so they must be set before
 * the first conversion, and a later change alters the results.
 */
#include "foundation/time/game_time_util.h"

#include <concepts>
#include <optional>
#include <utility>
#include <vector>

#include "foundation/text/text_utils.h"
#include "foundation/time/global.h"
#include "platform/core/error.h"
#include "platform/data/parse_integer.h"

namespace {
using namespace std::chrono;
using platform::Error;

constexpr int FirstYear = 1;
constexpr int LastYear = 9999;
constexpr sys_seconds CalendarStart = sys_days(year(FirstYear) / January / 1);
// The first second that is too late: comparisons with it must leave it out.
constexpr sys_seconds CalendarEnd = sys_days(year(LastYear + 1) / January / 1);

// The limits are shifted for the check, since the stamp might overflow.
sys_seconds TimeOf(std::integral auto stamp, hours shift) {
  // With a shift of 8 hours both limits move down by 28800 seconds, and the stamp itself is not
  // touched until it has passed.
  const auto unshifted = [&](sys_seconds time) { return (time - shift).time_since_epoch().count(); };
  // The std::cmp functions compare by value across signed and unsigned types, so a huge unsigned
  // stamp is not taken for a negative one.
  if (std::cmp_less(stamp, unshifted(CalendarStart)) || std::cmp_greater_equal(stamp, unshifted(CalendarEnd)))
    throw Error("the time stamp {} lies outside the years {} to {}", stamp, FirstYear, LastYear);
  return sys_seconds(seconds(stamp)) + shift;
}

sys_seconds DeviceTimeOf(std::integral auto stamp) {
  return TimeOf(stamp, hours(Global::Instance().localTimeZone));
}

hours ServerZone() { return hours(Global::Instance().serverTimeZone); }

constexpr bool IsWithin(int value, int first, int last) { return value >= first && value <= last; }

// Empty unless each piece is a number.
std::vector<int> NumbersOf(std::string_view text, char separator) {
  std::vector<int> numbers;
  for (const std::string_view piece : foundation::Split(text, separator)) {
    // The unsigned 16-bit type refuses a piece above 65535. The callers see a bad piece as a wrong
    // count of numbers.
    const std::optional<uint16_t> number = platform::ParseInteger<uint16_t>(piece);
    if (!number) return {};
    numbers.push_back(*number);
  }
  return numbers;
}

sys_seconds ParseDateTime(std::string_view text) {
  const std::string_view trimmed = foundation::Trim(text);
  const size_t gap = trimmed.find(' ');
  const std::string_view dateText = trimmed.substr(0, gap);
  const std::string_view timeText = gap == trimmed.npos ? "0:0" : foundation::Trim(trimmed.substr(gap));

  // One slash anywhere makes the slash the separator, so a mixed "2024/2-29" leaves the piece
  // "2-29", which is no number, and the date is refused.
  const std::vector<int> date = NumbersOf(dateText, dateText.find('/') == dateText.npos ? '-' : '/');
  std::vector<int> time = NumbersOf(timeText, ':');
  // Seconds may be left out: "2024/2/29 8:30" gives 8, 30 and 0. A missing time has become "0:0"
  // above and ends as midnight.
  if (time.size() == 2) time.push_back(0);
  if (date.size() != 3 || time.size() != 3) throw Error("\"{}\" is no date", text);
  return GameTimeUtil::GetUtcTime(date[0], date[1], date[2], time[0], time[1], time[2]);
}

std::string FillDayAndTime(std::string_view pattern, int32_t day, seconds timeOfDay) {
  // 3661 seconds give 1 hour, 1 minute and 1 second. The values put in have no letters, so a later
  // placeholder cannot match them.
  const std::pair<std::string_view, int64_t> fields[] = {
      {"dd", day},
      {"hh", timeOfDay / 1h},
      {"mm", timeOfDay % 1h / 1min},
      {"ss", timeOfDay % 1min / 1s},
  };
  std::string text(pattern);
  for (const auto& [placeholder, value] : fields)
    text = GameTimeUtil::Replace(text, placeholder, static_cast<int32_t>(value));
  return text;
}
}  // namespace

// Subtracts the server's zone: with a zone of 8, the stamp 28800 gives 1970-01-01 00:00.
sys_seconds GameTimeUtil::ServerTimeStamp2UtcTime(int64_t stamp) { return TimeOf(stamp, -ServerZone()); }

sys_seconds GameTimeUtil::ServerTimeStamp2LocalTime(uint64_t stamp) { return DeviceTimeOf(stamp); }

// Unlike the conversions to calendar times, this one checks no range, so it does not raise for a
// stamp outside the calendar.
int64_t GameTimeUtil::ServerTimeStamp2LocalTimeStamp(int64_t stamp) {
  const seconds shift = hours(Global::Instance().localTimeZone);
  return static_cast<int64_t>(static_cast<uint64_t>(stamp) + shift.count());  // unsigned, so that it may wrap
}

int64_t GameTimeUtil::UtcTime2ServerTimeStamp(platform::WallClock::Utc time) {
  if (time < CalendarStart || time >= CalendarEnd)
    throw Error("the time {} ms lies outside the years {} to {}", time.time_since_epoch().count(), FirstYear,
                LastYear);
  // Rounds milliseconds to whole seconds, halves to even: 1500 ms and 2500 ms both become 2 s.
  // Then it adds the zone that ServerTimeStamp2UtcTime takes off.
  return (round<seconds>(time.time_since_epoch()) + ServerZone()).count();
}

int64_t GameTimeUtil::UtcTime2ServerTimeStamp(platform::WallClock::Local time) {
  // Only the type changes here, and the device's time zone is not applied.
  return UtcTime2ServerTimeStamp(platform::WallClock::Utc(time.time_since_epoch()));
}

int64_t GameTimeUtil::DateTime2ServerTimeStamp(std::string_view text) {
  return UtcTime2ServerTimeStamp(ParseDateTime(text));
}

sys_seconds GameTimeUtil::GetUtcTime(int year, int month, int day, int hour, int minute, int second) {
  // The calendar's types are narrow: to them month 257 is January.
  const bool isInRange = IsWithin(year, FirstYear, LastYear) && IsWithin(month, 1, 12) &&
                         IsWithin(day, 1, 31) && IsWithin(hour, 0, 23) && IsWithin(minute, 0, 59) &&
                         IsWithin(second, 0, 59);
  // The check above catches a month 13, and ok() catches days that a certain month lacks, such as
  // 2023-02-29.
  const year_month_day date = std::chrono::year(year) / month / day;
  if (!isInRange || !date.ok())
    throw Error("there is no {}-{:02}-{:02} {:02}:{:02}:{:02}", year, month, day, hour, minute, second);
  return sys_days(date) + hours(hour) + minutes(minute) + seconds(second);
}

std::string GameTimeUtil::ToUniversalTime(int32_t seconds, std::string_view pattern) {
  const std::chrono::seconds span(seconds);
  // 90061 seconds are 1 day and 3661 seconds, so "dd hh:mm:ss" gives "01 01:01:01".
  return FillDayAndTime(pattern, static_cast<int32_t>(span / days(1)), span % days(1));
}

std::string GameTimeUtil::ToLocalTime(int64_t stamp, std::string_view pattern) {
  const sys_seconds time = DeviceTimeOf(stamp);
  // Rounds down and not towards zero, so that the time of day is not negative before 1970. With
  // zone 0, the stamp -1 gives 1969-12-31 and 86399 seconds, which is 23:59:59.
  const sys_days midnight = floor<days>(time);
  const year_month_day date = midnight;
  // The year is put in without leading zeros. Placeholders are case-sensitive, which keeps the
  // month "MM" apart from the minutes "mm".
  const std::string withYear = foundation::ReplaceAll(pattern, "yyyy", std::to_string(int(date.year())));
  const std::string withMonth = Replace(withYear, "MM", unsigned(date.month()));
  return FillDayAndTime(withMonth, unsigned(date.day()), time - midnight);
}

int GameTimeUtil::GetDayOfWeek(int64_t stamp) {
  return weekday(floor<days>(DeviceTimeOf(stamp))).iso_encoding();
}

local_seconds GameTimeUtil::GetEndDateOfMonth(int64_t stamp) {
  const year_month_day date = floor<days>(DeviceTimeOf(stamp));
  // Adding a month carries over the year, so December leads to January 1 of the next. For December
  // 9999 that is the year 10000, and GetUtcTime raises.
  const year_month next = date.year() / date.month() + months(1);
  return local_seconds(GetUtcTime(int(next.year()), unsigned(next.month()), 1, 0, 0, 0).time_since_epoch());
}

std::string GameTimeUtil::Replace(std::string_view text, std::string_view placeholder, int32_t value) {
  return foundation::ReplaceAll(text, placeholder, fmt::format("{:02}", value));
}
