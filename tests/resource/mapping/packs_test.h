#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "resource/mapping/resource_mapping_manager.h"
#include "support/http_test.h"
#include "support/packs.h"

namespace test {
// A small package, whose packs the test puts on the server with `OfferPacks`.
class PacksTest : public HttpTest {
 protected:
  using Texts = std::vector<std::string>;

  PacksTest() { SetCfg(); }

  // As start-up does. Nothing has come yet.
  static void Start() { Packs().Init(); }
  // The same on a device that has nothing.
  void StartAnew();

  // What the client has fetched since the last call, in one line: "cfg AddtiveResourceList a b".
  std::string TakeFetched();
  // The unpacked file of that pack.
  static std::string PathOf(std::string_view pack);
  static std::string RecordPath();

  static ResourceMappingManager& Packs() { return ResourceMappingManager::GetInstance(); }

 private:
  void OnRestarted() override;
  void SetCfg();
};
}  // namespace test
