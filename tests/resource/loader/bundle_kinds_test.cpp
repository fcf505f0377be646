#include "resource/loader/bundle_kinds.h"

#include "platform/assets/bundle.h"
#include "platform/assets/text_asset.h"
#include "platform/render/sprite.h"
#include "resource/loader/active_objects.h"
#include "resource/loader/loader_test.h"
#include "resource/pool/asset_status.h"
#include "resource/reskin/ios_vest_setting.h"
#include "support/images.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre;
using testing::IsEmpty;

class BundleKindsTest : public test::LoaderTest {
 protected:
  using Keys = std::vector<std::string>;

  // The keys of an active bundle.
  static Keys KeysOf(std::string_view path) {
    const auto active = AssetStatus::GetActiveAssetDict();
    const Keys* keys = active.Find(path);
    return keys ? *keys : Keys{"not active"};
  }
};

TEST_F(BundleKindsTest, EachKindHasItsKeysAndTakesAllWithIt) {
  const auto fonts = BundleWriter()
                         .Add("MicrosoftYaHei", "font", "")
                         .Add("MicrosoftYaHei_unicode", "font", "")
                         .Add("Other", "font", "");
  const auto folder = BundleWriter()
                          .Add("Frame", "sprite", "{}")
                          .Add("Button", "template", R"({"children":[{}]})")
                          .Add("Root", "transform", "{}")
                          .Add("Shape", "mesh", "{}")
                          .Add("Frames", "scene", "{}");
  const auto advanced =
      BundleWriter().AddText("Frame", "").AddText("ab_desc", " Frame\r\nButton\n").AddText("Button", "");
  const struct {
    std::string path;
    BundleWriter bundle;
    Keys keys;
  } cases[] = {
      {"Lamp.u", BundleWriter().AddText("main", "").AddText("other", ""), {"Lamp.u"}},
      {"Empty.u", BundleWriter(), {}},
      {"GUI$Common.folder.u", folder, {"GUI$Common$Frame.u", "GUI$Common$Button.u"}},
      {"GUI$Rare.advanced.u", advanced, {"GUI$Rare$Frame.u", "GUI$Rare$Button.u", "GUI$Rare$.u"}},
      {"Set.selection.u", folder, {"Frame", "Button", "Root", "Shape"}},
      {"Font$en$Unicode.ttf.u", fonts, {"Font$en$Plain.ttf.u", "Font$en$Unicode.ttf.u"}},
      {"Camp.engine.u", folder, {}},
  };
  std::vector<Bundle> bundles;
  for (const auto& [path, bundle, keys] : cases) {
    bundles.push_back({path, BriefOpen});
    Put(path, bundle);
  }
  Start(bundles);
  Pool().SetFontAssetPath("en");
  Step();
  const size_t objectsBefore = Object::Count();
  for (const auto& [path, bundle, keys] : cases) {
    LoadBundle(path);
    EXPECT_EQ(KeysOf(path), keys) << path;
    for (const std::string& key : keys) EXPECT_TRUE(key.ends_with("$.u") || Pool().GetAssemblyObject(key));
    Pool().Release(path);
    EXPECT_EQ(KeysOf(path), Keys{"not active"});
    for (const std::string& key : keys) EXPECT_FALSE(AssetStatus::IsActiveObject(key)) << key;
    const bool isScene = path == "Camp.engine.u";
    EXPECT_EQ(platform::Bundle::CountOpen(), isScene);
    Step();
    EXPECT_EQ(Object::Count(), objectsBefore + isScene) << path;
  }
}

TEST_F(BundleKindsTest, AReskinnedFolderOfTheInterfaceHasOtherPictures) {
  IOSVestSetting::Instance().ForIOSVest = true;
  Ship("gui$common.folder.u.png", test::Png(64, 64));
  const auto bundle =
      BundleWriter().Add("Frame", "sprite", R"({"width":4,"height":4})").Add("Shape", "mesh", "{}");
  const std::vector<std::string> paths = {"GUI$Common.folder.u", "GUI$Frame.u", "Set.folder.u"};
  for (const std::string& path : paths) Put(path, bundle);
  Start({{paths[0], Brief}, {paths[1], Brief}, {paths[2], Brief}});
  Step();
  const size_t objectsBefore = Object::Count();
  for (const std::string& path : paths) LoadBundle(path);
  const auto widthOf = [](std::string_view key) {
    return Pool().GetAssemblyObject(key).As<Sprite>()->texture->width;
  };
  EXPECT_EQ(widthOf("GUI$Common$Frame.u"), 64);
  EXPECT_EQ(widthOf("GUI$Frame.u"), 4);
  EXPECT_EQ(widthOf("Set$Frame.u"), 4);
  EXPECT_THAT(KeysOf(paths[0]), ElementsAre("GUI$Common$Frame.u", "GUI$Common$Shape.u"));

  for (const std::string& path : paths) Pool().Release(path);
  Step();
  EXPECT_EQ(Object::Count(), objectsBefore);
}

TEST_F(BundleKindsTest, AKeyBelongsToTheFirstWhoFilesIt) {
  const std::string key = "GUI$Common$Frame.u";
  Put("GUI$Common.folder.u", BundleWriter().AddText("Frame", "the first"));
  Put("More.selection.u", BundleWriter().AddText(key, "").AddText("more", ""));
  PutText(key, "");
  Start({{"GUI$Common.folder.u", Brief}, {"More.selection.u", Brief}, {key, Brief}});
  LoadBundle("GUI$Common.folder.u");
  const size_t objects = Object::Count();
  LoadBundle("More.selection.u");
  LoadBundle(key);
  EXPECT_THAT(TakeLog(), Lines("Key already exists: " + key + " -- " + key, "Asset already exists: " + key));
  EXPECT_THAT(KeysOf("More.selection.u"), ElementsAre("more"));
  EXPECT_THAT(KeysOf(key), IsEmpty());

  Pool().Release("More.selection.u");
  Pool().Release(key);
  Step();
  EXPECT_EQ(Object::Count(), objects);
  EXPECT_EQ(Pool().GetAssemblyObject(key).As<TextAsset>()->GetText(), "the first");
}

TEST_F(BundleKindsTest, ADamagedAssetCostsALineAndTheOthersAreThere) {
  const auto bundle = BundleWriter().Add("bad", "sprite", R"({"width":0})").AddText("good", "");
  Put("Set.selection.u", bundle);
  Put("Lamp.u", bundle);
  Start({{"Set.selection.u"}, {"Lamp.u"}});
  LoadBundle("Set.selection.u");
  EXPECT_THAT(TakeLog(), Lines("Loading error in Set.selection.u, the reason is the sprite \"bad\""));
  EXPECT_THAT(KeysOf("Set.selection.u"), ElementsAre("good"));
  EXPECT_FALSE(Get("Lamp.u"));  // never another in place of the first
  EXPECT_THAT(TakeLog(), Lines("Loading error in Lamp.u"));
  EXPECT_EQ(platform::Bundle::CountOpen(), 0u);
}
}  // namespace
