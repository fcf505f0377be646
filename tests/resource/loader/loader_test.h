#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "resource/pool/asset_status.h"
#include "standin/http/http_server.h"
#include "support/assets_test.h"

namespace test {
// A pool in which each asset is one bundle, of the same path. Its package is empty, and a stand-in server
// serves what the test puts there.
class LoaderTest : public AssetsTest {
 protected:
  // What the manifest says of a bundle.
  enum Word : int32_t {
    Brief = 0x5,       // goes at its first release; its file is closed once it is read
    BriefOpen = 0x4,   // the same, but its file stays open
    Counted = 0x8,     // stays open, and goes in the pass after its last release
    External = 0x85,   // as `Brief`, and may come later
    InPackage = 0x28,  // a description
  };

  LoaderTest() { SetPackage(); }

  void Start(const std::vector<Bundle>& bundles);
  // A bundle with that text.
  static std::string WithText(std::string_view text);
  // In the package's folder of bundles. The name is in small letters.
  static void Ship(const std::string& name, std::string_view bytes);

  // The text of an asset that has one, and none else. The reference goes back.
  static std::string Load(std::string_view path);
  // Without a look at what has come.
  static void LoadBundle(const std::string& path);
  // How often a load has begun.
  static int32_t CountLoads() { return AssetStatus::GetLoadAssetCount(); }

  standin::HttpServer server;

 private:
  void OnRestarted() override;
  static void SetPackage();
};
}  // namespace test
