#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/bundle_writer.h"
#include "resource/pool/object_pool.h"
#include "support/game_test.h"

namespace test {
// An `ObjectPool` with a manifest and bundles of the test's own. Bundles lie in the folder of copies, in
// small letters, and are read there as files. Other fixtures can call all of this, too.
class AssetsTest : public GameTest {
 public:
  struct Bundle {
    std::string path;
    int32_t memory = 0;
  };
  struct Asset {
    std::string path;
    std::vector<std::string> bundles;
  };

  // Starts the pool. `bundles` are those of the manifest; files come by `Put`, before or after.
  static void Start(const std::vector<Bundle>& bundles, const std::vector<Asset>& assets);
  static void Put(std::string_view physicalPath, const platform::BundleWriter& bundle);
  static void PutText(std::string_view physicalPath, std::string_view text);
  // Puts other bytes in place of a bundle.
  static void PutBytes(std::string_view physicalPath, std::string_view bytes);

  // Steps until no request is left, and some frames more.
  static void Finish();
  // Waits for what `GetObject` gives.
  static platform::Ref<platform::Object> Get(std::string_view path);
  static platform::Ref<platform::SceneObject> GetInstance(std::string_view path);

  static ObjectPool& Pool() { return ObjectPool::Instance(); }
};
}  // namespace test
