#include "scene/path/safe_area_manager.h"

#include <fmt/format.h>

#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"

namespace {
struct SafeAreaFiles : foundation::Names<SafeAreaFiles> {
  const std::string Suffix = Text(11118);
};
}  // namespace

void SafeAreaManager::LoadSafeAreaMap(std::string_view sceneName) try {
  std::optional<scene::GroundGrid> grid =
      scene::GroundGrid::Load(sceneName, SafeAreaFiles::Instance().Suffix);
  map.reset();
  if (grid) map.emplace(std::move(*grid));
} catch (const std::exception& error) {
  LoggerHelper::Except(error, fmt::format("the safe areas of scene {}", sceneName));
}
