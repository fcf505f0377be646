#include "resource/loader/loader_test.h"

#include "platform/assets/text_asset.h"
#include "platform/files/files.h"
#include "support/data_path.h"

namespace test {
using namespace platform;

void LoaderTest::Start(const std::vector<Bundle>& bundles) {
  std::vector<Asset> assets;
  for (const Bundle& bundle : bundles) assets.push_back({bundle.path, {bundle.path}});
  AssetsTest::Start(bundles, assets);
}

std::string LoaderTest::WithText(std::string_view text) {
  return BundleWriter().AddText("text", text).Write();
}

void LoaderTest::Ship(const std::string& name, std::string_view bytes) {
  Files::MakeFolders(DataPath("package/Resources"));
  Files::Write(DataPath("package/Resources/" + name), bytes);
}

std::string LoaderTest::Load(std::string_view path) {
  const Ref<TextAsset> text = Get(path).As<TextAsset>();
  const std::string loaded(text ? text->GetText() : "none");
  Pool().Release(path);
  return loaded;
}

void LoaderTest::LoadBundle(const std::string& path) {
  Pool().LoadAssetByPhysicalPath({path}, {});
  Finish();
}

void LoaderTest::OnRestarted() {
  AssetsTest::OnRestarted();
  SetPackage();
}

void LoaderTest::SetPackage() { Folders::Instance().package = DataPath("package"); }
}  // namespace test
