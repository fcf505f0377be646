#include "config/reload/hot_list.h"

#include <fmt/core.h>

#include "foundation/text/text_utils.h"
#include "platform/data/byte_order_mark.h"

namespace config {
using foundation::Split, foundation::Trim, foundation::TrimEnd;

HotInfo ReadHotUpdateInfo(std::string_view text) {
  HotInfo files;
  for (const std::string_view line : Split(platform::AfterByteOrderMark(text), '\n')) {
    const std::vector<std::string_view> fields = Split(Trim(line), ',');
    if (fields.size() >= 2) files.Set(fields[0], std::string(fields[1]));
  }
  return files;
}

std::string WriteHotUpdateInfo(const HotInfo& files) {
  std::string text;
  for (const auto& [name, version] : files) {
    const bool endsInSpace = TrimEnd(version) != version;  // which would be lost at the end of a line
    text += fmt::format("{},{}{}\n", name, version, endsInSpace ? "," : "");
  }
  return text;
}
}  // namespace config
