/*
 * Points the configuration at loose files, initialises the object pool from the manifest and
 * preloads one shader.
 */
#include "support/sample_assets.h"

#include "foundation/system/system_config.h"
#include "loader/files/file_access_manager.h"
#include "platform/files/files.h"
#include "resource/pool/object_pool.h"

void test::StartSampleAssets() {
  constexpr const char* AnyShader = "Shader/UGUI/UGUI_IMAGEGREY.shader";
  SystemConfig& config = SystemConfig::Instance();
  config.IsUseFileSystem = false;
  // Both paths now name the same folder, so the manifest and the loose files come from one place.
  config.RuntimeResourcePath = config.ResPath;
  ObjectPool& pool = ObjectPool::Instance();
  const std::string manifest = config.ResPath + "Resources/_resources.mk";
  // `value()` raises if the manifest cannot be read, so a wrong `ResPath` shows here and not at
  // the first asset.
  pool.Initialize(config.ResPath, platform::Files::Read(manifest).value(), 60, false);
  // A text that cannot be loaded counts as empty.
  const auto read = [](std::string_view name) { return FileAccessManager::LoadText(name).value_or(""); };
  pool.GetJson = decltype(pool.GetJson)::Unowned(read);
  // As start-up does. The shaders stay.
  pool.DontDestroy({AnyShader});
  pool.PreloadAsset({AnyShader}, {});
}
