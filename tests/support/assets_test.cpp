#include "support/assets_test.h"

#include <fmt/ranges.h>

#include "foundation/text/text_utils.h"
#include "platform/files/files.h"
#include "resource/pool/asset_status.h"
#include "support/data_path.h"

namespace test {
using namespace platform;

void AssetsTest::Start(const std::vector<Bundle>& bundles, const std::vector<Asset>& assets) {
  std::vector<std::string> words, lists;
  for (const auto& [path, memory] : bundles) words.push_back(fmt::format(R"("{}":{})", path, memory));
  for (const auto& [path, needed] : assets) lists.push_back(fmt::format(R"("{}":{})", path, needed));
  Pool().Initialize(DataPath("RuntimeResource/"),
                    fmt::format(R"({{"assetMemoryDict":{{{}}},"assetDependenceDict":{{{}}}}})",
                                fmt::join(words, ","), fmt::join(lists, ",")),
                    60, true);
}

void AssetsTest::Put(std::string_view physicalPath, const BundleWriter& bundle) {
  PutBytes(physicalPath, bundle.Write());
}

void AssetsTest::PutText(std::string_view physicalPath, std::string_view text) {
  Put(physicalPath, BundleWriter().AddText("text", text));
}

void AssetsTest::PutBytes(std::string_view physicalPath, std::string_view bytes) {
  const std::string folder = DataPath("RuntimeResource/Resources");
  Files::MakeFolders(folder);
  Files::Write(folder + '/' + foundation::LowerCased(physicalPath), bytes);
}

void AssetsTest::Finish() {
  for (int frame = 0; frame < 100 && AssetStatus::IsNeedLoadingAsset(); ++frame) {
    Settle();
    Step();
  }
  Step(FrameSeconds, 3);
}

Ref<Object> AssetsTest::Get(std::string_view path) {
  Ref<Object> object;
  Pool().GetObject(path, AssetAnswer<Object>::Unowned([&](Ref<Object> found) { object = found; }));
  Finish();
  return object;
}

Ref<SceneObject> AssetsTest::GetInstance(std::string_view path) {
  Ref<SceneObject> object;
  Pool().GetGameObject(path,
                       AssetAnswer<SceneObject>::Unowned([&](Ref<SceneObject> found) { object = found; }));
  Finish();
  return object;
}
}  // namespace test
