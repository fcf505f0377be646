#pragma once

#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "loader/files/file_access_manager.h"
#include "platform/files/files.h"
#include "support/assets_test.h"

namespace test {
// The pool with the assets of the content, through its manifest and out of its loose files.
class SampleContentTest : public AssetsTest {
 protected:
  SampleContentTest() { UseContent(); }

  // Also after `Restart`.
  static void UseContent() {
    SystemConfig& config = SystemConfig::Instance();
    config.IsUseFileSystem = false;
    config.RuntimeResourcePath = config.ResPath;
    const std::string manifest = config.ResPath + "Resources/" + a10001::GetString(110024);
    Pool().Initialize(config.ResPath, platform::Files::Read(manifest).value(), 60, false);
    const auto read = [](std::string_view name) { return FileAccessManager::LoadText(name).value_or(""); };
    Pool().GetJson = decltype(Pool().GetJson)::Unowned(read);
    // As start-up does. The shaders stay.
    Pool().DontDestroy({AnyShader});
    Pool().PreloadAsset({AnyShader}, {});
    Finish();
  }

 private:
  static constexpr const char* AnyShader = "Shader/UGUI/UGUI_IMAGEGREY.shader";
};
}  // namespace test
