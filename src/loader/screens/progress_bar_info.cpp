#include "loader/screens/progress_bar_info.h"

#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "foundation/text/number_text.h"
#include "foundation/text/value_parsers.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

using namespace platform;

namespace {
// Formats of a folder and an id.
struct PicturePaths : foundation::Names<PicturePaths> {
  const std::string Downloaded = Text(281);
  const std::string Shipped = Text(282);
};

// The bounds in the text; none at all if one of them is no integer.
std::vector<int32_t> ReadBounds(std::string_view rangeText) {
  std::vector<int32_t> bounds;
  for (const std::string& item : CommonUtils::ParseList(rangeText)) {
    const std::optional<int32_t> bound = foundation::TryParseNumber<int32_t>(item);
    if (!bound) return {};
    bounds.push_back(*bound);
  }
  return bounds;
}
}  // namespace

void ProgressBarInfo::SetProgressIds(Ids newIds) {
  ids = std::move(newIds);
  RefreshIds();
}

void ProgressBarInfo::RefreshIds() {
  pictures.clear();
  fittingPaths.clear();
  for (const auto& [id, rangeText] : ids) {
    std::string path = GetProgressPath(id, isFixed);
    const std::vector<int32_t> bounds = ReadBounds(rangeText);
    if (path.empty() || bounds.size() != 4) continue;
    pictures.push_back({std::move(path), {bounds[0], bounds[1]}, {bounds[2], bounds[3]}});
  }
}

std::string ProgressBarInfo::GetNextBg(int32_t level, int32_t openServerDay) {
  if (level != fittingLevel || openServerDay != fittingDay || fittingPaths.empty()) {
    fittingPaths.clear();
    for (const auto& [path, levels, days] : pictures) {
      if (levels.Contains(level) && days.Contains(openServerDay)) fittingPaths.push_back(path);
    }
    fittingLevel = level;
    fittingDay = openServerDay;
    turn = 0;
  }
  if (fittingPaths.empty()) return "";
  turn = (turn + 1) % fittingPaths.size();
  return fittingPaths[turn];
}

std::string ProgressBarInfo::GetProgressPath(int32_t id, bool isFixed) {
  const PicturePaths& formats = PicturePaths::Instance();
  const std::string idText = id == 0 ? "" : foundation::ToText(id);
  std::string downloaded = foundation::Format(formats.Downloaded, Folders::Instance().data, idText);
  if (Files::Exists(downloaded)) return downloaded;
  return isFixed ? foundation::Format(formats.Shipped, Folders::Instance().PackageLocation(), idText) : "";
}
