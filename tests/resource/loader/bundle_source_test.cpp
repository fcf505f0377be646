#include "resource/loader/bundle_source.h"

#include "platform/assets/text_asset.h"
#include "platform/core/device.h"
#include "platform/files/files.h"
#include "resource/loader/active_objects.h"
#include "resource/loader/loader_test.h"
#include "resource/reskin/bit_cryto_ex.h"
#include "resource/reskin/sockpuppet_loader.h"
#include "support/data_path.h"
#include "support/file_probe.h"

namespace {
using namespace platform;
using testing::IsEmpty;

class BundleSourceTest : public test::LoaderTest {
 protected:
  static std::string InCopies(const std::string& name) { return Pool().ASSET_ROOT_PATH + name; }
  static std::string InPacks(const std::string& name) { return Pool().ASSET_SP_PATH + name; }
};

TEST_F(BundleSourceTest, TheFirstPlaceThatHasABundleGivesItOnEveryRoute) {
  constexpr struct {
    RuntimePlatform platform;
    bool isWWW, isAsync;
  } Routes[] = {{RuntimePlatform::Android, false, false},
                {RuntimePlatform::Android, false, true},
                {RuntimePlatform::Android, true, false},
                {RuntimePlatform::IPhone, true, true}};
  server.Put("/assets/lamp.u", WithText("server"));
  Ship("lamp.u", WithText("package"));
  for (const auto& [platform, isWWW, isAsync] : Routes) {
    client.options.platform = static_cast<int32_t>(platform);
    Restart();
    Pool().SetIsWWW(isWWW);
    Pool().SetIsAsync(isAsync);
    Start({{"Lamp.u", Brief}});
    Pool().SetRemoteURL(server.Address() + "/assets");
    Files::Write(InCopies("lamp.u"), WithText("copies"));
    Files::Write(InPacks("lamp.u"), WithText("packs"));

    EXPECT_EQ(Load("Lamp.u"), "copies");
    Files::Delete(InCopies("lamp.u"));
    EXPECT_EQ(Load("Lamp.u"), "packs");
    Files::Delete(InPacks("lamp.u"));
    EXPECT_EQ(Load("Lamp.u"), "server");
    Pool().SetStreamingAssetsFilesInfo({"lamp.u"});
    EXPECT_EQ(Load("Lamp.u"), "package");
  }
}

TEST_F(BundleSourceTest, OnlyAFileThatIsReadAtOnceComesInItsFirstFrame) {
  for (const auto& [isWWW, isAsync] : {std::pair(false, false), {false, true}, {true, false}}) {
    Restart();
    Pool().SetIsWWW(isWWW);
    Pool().SetIsAsync(isAsync);
    Start({{"Lamp.u"}});
    PutText("Lamp.u", "");
    bool hasCome = false;
    Pool().PreloadAsset({"Lamp.u"}, Action<>::Unowned([&] { hasCome = true; }));
    Step();
    EXPECT_EQ(hasCome, !isWWW && !isAsync);
    Finish();
    EXPECT_TRUE(hasCome);
  }
}

TEST_F(BundleSourceTest, ARemoteAddressMayEndInASlash) {
  Start({{"Lamp.u", Brief}});
  server.Put("/assets/lamp.u", WithText("server"));
  Pool().SetRemoteURL(server.Address() + "/assets/");
  Pool().SetRemoteURL("");
  EXPECT_EQ(Load("Lamp.u"), "server");
}

TEST_F(BundleSourceTest, KeepsCopiesOfWhatItFetchesIfItMay) {
  const std::string bytes = WithText("server");
  server.Put("/lamp.u", bytes);
  Start({{"Lamp.u", Brief}});
  Pool().SetRemoteURL(server.Address());
  EXPECT_EQ(Load("Lamp.u"), "server");
  EXPECT_FALSE(Files::Exists(InCopies("lamp.u")));

  Pool().SetCanSaveToExternal(true);
  {
    test::FileProbe disk;
    disk.Arm(test::FileFault::DiskStaysFull);
    EXPECT_EQ(Load("Lamp.u"), "server");
  }
  EXPECT_THAT(TakeLog(), test::Lines("the copy of a bundle"));
  EXPECT_FALSE(Files::Exists(InCopies("lamp.u")));

  EXPECT_EQ(Load("Lamp.u"), "server");
  EXPECT_EQ(Files::Read(InCopies("lamp.u")), bytes);
  server.TakeRequests();
  EXPECT_EQ(Load("Lamp.u"), "server");
  EXPECT_THAT(server.TakeRequests(), IsEmpty());

  Pool().SetIsWWW(true);
  const test::FileProbe disk;
  EXPECT_EQ(Load("Lamp.u"), "server");
  EXPECT_THAT(disk.Operations(), IsEmpty());
}

TEST_F(BundleSourceTest, WithoutFoldersThePackageStillServes) {
  Ship("lamp.u", WithText("package"));
  Files::MakeFolders(test::DataPath("RuntimeResource"));
  Files::Write(test::DataPath("RuntimeResource/Resources"), "no folder");
  Start({{"Lamp.u"}});
  EXPECT_THAT(TakeLog(), test::Lines("the folders of assets"));
  EXPECT_EQ(Load("Lamp.u"), "package");
}

TEST_F(BundleSourceTest, DescramblesWhatAReskinnedPackageHas) {
  const std::string key = " 3,, 700 ,-5";
  std::string scrambled = WithText("package");
  BitCrytoEx(key).Encode(scrambled);
  Ship("stored.bin", scrambled);
  SockpuppetLoader::Instance().Initialize("stored.bin|lamp.u");
  SockpuppetLoader::Instance().Sockpuppet = true;
  Pool().SockpuppetCode = key;
  Start({{"Lamp.u", Brief}});
  EXPECT_EQ(Load("Lamp.u"), "package");
  EXPECT_EQ(Load("Lamp.u"), "package");  // the key begins anew
  PutText("Lamp.u", "a plain copy");
  EXPECT_EQ(Load("Lamp.u"), "a plain copy");

  Files::Delete(InCopies("lamp.u"));
  Ship("lamp.u", WithText("a plain package"));
  SockpuppetLoader::Instance().Sockpuppet = false;
  EXPECT_EQ(Load("Lamp.u"), "a plain package");
}

TEST_F(BundleSourceTest, AKeyWithoutNumbersCostsALineAndDescramblesNothing) {
  Ship("lamp.u", WithText("package"));
  SockpuppetLoader::Instance().Sockpuppet = true;
  Pool().SockpuppetCode = " ,";
  Start({{"Lamp.u", Brief}});
  EXPECT_THAT(TakeLog(), test::Lines("SockpuppetCode"));
  EXPECT_EQ(Load("Lamp.u"), "package");
}

TEST_F(BundleSourceTest, DescriptionsComeOutOfThePackage) {
  Start({{"Material$Lamp_shadow.mat.u", InPackage}});
  const auto read = [](std::string_view file) {
    return std::string(file == "shadow/material$lamp_shadow.mat" ? R"({"type":"note"})" : "");
  };
  Pool().GetJson = decltype(Pool().GetJson)::Unowned(read);
  const Ref<TextAsset> text = Get("Material$Lamp_shadow.mat.u").As<TextAsset>();
  ASSERT_TRUE(text);
  EXPECT_EQ(text->name, "Lamp_shadow");
  EXPECT_EQ(text->GetText(), R"({"type":"note"})");
  EXPECT_EQ(ActiveObjects::Instance()
                .GetShadowJsonData("Material$Lamp_shadow.mat.u")
                .Find("type")
                ->As<std::string>(),
            "note");
}
}  // namespace
