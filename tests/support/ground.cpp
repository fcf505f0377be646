/*
 * Writes grid files below the test's data path and has both managers load them. A drawing goes
 * through the content builder first, so one text gives the walk grid and the safe areas.
 */
#include "support/ground.h"

#include "foundation/system/system_config.h"
#include "platform/files/files.h"
#include "scene/path/find_path_manager.h"
#include "scene/path/safe_area_manager.h"
#include "support/data_path.h"
#include "tools/content_builder/ground.h"

namespace test {
using platform::Files;

void PutGrid(const std::string& name, std::string_view bytes) {
  // The configuration gets the same root that the grid is written to below, as loose files.
  SystemConfig::Instance().IsUseFileSystem = false;
  SystemConfig::Instance().RuntimeResourcePath = DataPath("");
  Files::MakeFolders(DataPath("data/block_maps"));
  Files::Replace(DataPath("data/block_maps/" + name), bytes);
}

void LoadGrids(std::string_view scene) {
  // The scene comes without an ending: "drawn" stands for "drawn.bm" and "drawn.safe".
  FindPathManager::GetInstance().LoadBlockMap(scene);
  SafeAreaManager::GetInstance().LoadSafeAreaMap(scene);
}

void DrawGround(const std::string& drawing) {
  PutGrid("drawn.bm", builder::WalkGridFile(drawing));
  PutGrid("drawn.safe", builder::SafeAreaFile(drawing));
  LoadGrids("drawn");
}
}  // namespace test
