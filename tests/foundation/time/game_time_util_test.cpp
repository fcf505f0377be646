#include "foundation/time/game_time_util.h"

#include "foundation/time/global.h"
#include "support/world_test.h"

namespace test {
namespace {
using namespace std::chrono;
using GameTimeUtilTest = WorldTest;

constexpr int64_t FirstStamp = -62'135'625'600;
constexpr int64_t LastStamp = 253'402'271'999;

TEST_F(GameTimeUtilTest, StampsAndDatesThereAndBack) {
  const struct {
    int64_t stamp;
    std::string_view text;
    int dayOfWeek;
  } cases[] = {
      {0, "1970-01-01 08:00:00", 4},
      {-28'801, "1969-12-31 23:59:59", 3},
      {1'709'166'615, "2024-02-29 08:30:15", 4},
      {1'709'481'599, "2024-03-03 23:59:59", 7},
      {1'709'481'600, "2024-03-04 00:00:00", 1},
      {FirstStamp, "1-01-01 00:00:00", 1},
      {LastStamp, "9999-12-31 23:59:59", 5},
  };
  for (const auto& [stamp, text, dayOfWeek] : cases) {
    EXPECT_EQ(GameTimeUtil::ToLocalTime(stamp), text);
    EXPECT_EQ(GameTimeUtil::DateTime2ServerTimeStamp(text), stamp);
    EXPECT_EQ(GameTimeUtil::GetDayOfWeek(stamp), dayOfWeek) << text;
  }
}

TEST_F(GameTimeUtilTest, EachConversionTakesItsOwnZone) {
  Global::Instance().localTimeZone = -5;
  EXPECT_EQ(GameTimeUtil::ServerTimeStamp2UtcTime(0), sys_days(1970y / 1 / 1) + 8h);
  EXPECT_EQ(GameTimeUtil::ServerTimeStamp2LocalTime(0), sys_days(1969y / 12 / 31) + 19h);
  EXPECT_EQ(GameTimeUtil::ServerTimeStamp2LocalTimeStamp(0), -18'000);
  EXPECT_EQ(GameTimeUtil::ToLocalTime(0, "MM/dd/yyyy, hh h"), "12/31/1969, 19 h");
  EXPECT_EQ(GameTimeUtil::UtcTime2ServerTimeStamp(local_days(1970y / 1 / 1) + 8h), 0);
}

TEST_F(GameTimeUtilTest, HalfASecondGoesToTheEvenStamp) {
  for (const auto& [time, stamp] : {std::pair(500ms, 0), {501ms, 1}, {1500ms, 2}, {-1500ms, -2}})
    EXPECT_EQ(GameTimeUtil::UtcTime2ServerTimeStamp(sys_days() + 8h + time), stamp) << time.count();
}

TEST_F(GameTimeUtilTest, DateTextsMayBeShort) {
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"2024-02-29", "2024-02-29 00:00:00"},
      {"2024/2/9 8:30", "2024-02-09 08:30:00"},
      {" 2024-2-9  8:3:5 ", "2024-02-09 08:03:05"},
  };
  for (const auto& [text, whole] : cases)
    EXPECT_EQ(GameTimeUtil::ToLocalTime(GameTimeUtil::DateTime2ServerTimeStamp(text)), whole);
}

TEST_F(GameTimeUtilTest, BadTextsAndImpossibleDatesRaise) {
  for (const char* text : {"", "today", "2024-02", "2024-02/09", "2024-02-09-1", "2024-02-09 8", "2024/-2/9",
                           "2024-02-09 8:30:15:1", "2024-02-09 8:30 pm", "99999999999-1-1"})
    EXPECT_THAT([&] { GameTimeUtil::DateTime2ServerTimeStamp(text); }, Raises("is no date")) << text;
  for (const char* text : {"2023-02-29", "2024-257-1", "2024-1-257", "0-1-1", "10000-1-1", "2024-1-1 24:00",
                           "2024-1-1 0:60", "2024-1-1 0:0:60"})
    EXPECT_THAT([&] { GameTimeUtil::DateTime2ServerTimeStamp(text); }, Raises("there is no")) << text;
}

TEST_F(GameTimeUtilTest, StampsBeyondTheCalendarRaise) {
  for (const int64_t stamp : {INT64_MIN, FirstStamp - 1, LastStamp + 1, INT64_MAX}) {
    EXPECT_THAT([&] { GameTimeUtil::ServerTimeStamp2UtcTime(stamp); }, Raises("outside the years"));
    EXPECT_THAT([&] { GameTimeUtil::ToLocalTime(stamp); }, Raises("outside the years"));
  }
  EXPECT_THAT([] { GameTimeUtil::ServerTimeStamp2LocalTime(UINT64_MAX); }, Raises("outside the years"));
  EXPECT_THAT([] { GameTimeUtil::UtcTime2ServerTimeStamp(platform::WallClock::Utc::max()); },
              Raises("outside the years"));
  EXPECT_THAT([] { GameTimeUtil::GetEndDateOfMonth(LastStamp); }, Raises("there is no 10000-01-01"));
}

TEST_F(GameTimeUtilTest, AMonthEndsWhereTheNextBegins) {
  const std::pair<std::string_view, year_month> cases[] = {
      {"2024-01-31 23:59:59", 2024y / 2}, {"2024-02-01", 2024y / 3}, {"2024-12-15", 2025y / 1}};
  for (const auto& [text, next] : cases)
    EXPECT_EQ(GameTimeUtil::GetEndDateOfMonth(GameTimeUtil::DateTime2ServerTimeStamp(text)),
              local_days(next / 1))
        << text;
}

TEST_F(GameTimeUtilTest, Durations) {
  const struct {
    int32_t seconds;
    std::string_view pattern, text;
  } cases[] = {
      {3725, "hh:mm:ss", "01:02:05"},
      {90'061, "dd hh:mm:ss", "01 01:01:01"},
      {100'000, "hh:mm:ss", "03:46:40"},
      {INT32_MAX, "dd, dd MM", "24855, 24855 MM"},
      {-5, "mm:ss", "00:-5"},
  };
  for (const auto& [seconds, pattern, text] : cases)
    EXPECT_EQ(GameTimeUtil::ToUniversalTime(seconds, pattern), text);
}
}  // namespace
}  // namespace test
