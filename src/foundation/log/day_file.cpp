#include "foundation/log/day_file.h"

#include <fmt/core.h>

#include <chrono>

#include "platform/core/clock.h"
#include "platform/files/files.h"

namespace foundation {
namespace {
platform::File OpenToAppend(std::string_view path) {
  platform::Files::MakeFolders(path.substr(0, path.rfind('/')));
  return platform::File::OpenToWrite(path, platform::File::Mode::Append);
}
}  // namespace

std::string DayFile::PathOfToday(std::string_view folder, std::string_view prefix) {
  const std::chrono::year_month_day day(
      std::chrono::floor<std::chrono::days>(platform::WallClock::LocalNow()));
  return fmt::format("{}/{}{:04}{:02}{:02}.txt", folder, prefix, int{day.year()}, unsigned{day.month()},
                     unsigned{day.day()});
}

DayFile::DayFile(std::string_view path) : file(OpenToAppend(path)), size(file.Size()) {}

void DayFile::Write(std::string_view lines) {
  if (size >= FullSize) return;
  file.Write(lines);
  size += lines.size();
  if (size >= FullSize) file.Write("This file is full. Nothing more of this day is written.\n");
}
}  // namespace foundation
