#pragma once

#include <string>
#include <vector>

#include "support/assets_test.h"

namespace test {
// A pool with assets of the test's own, some of them stored as descriptions, and with the shaders.
class DescribedAssetsTest : public AssetsTest {
 public:
  // An asset in a bundle of its own.
  struct Item {
    std::string path;  // of the bundle
    std::string kind;
    std::string blob;
    std::vector<std::string> needs = {};  // other bundles
    std::string asset = {};               // its asset path, if that is another one
  };

  static void StartWith(const std::vector<Item>& items);
  // Gives the assets back, and deletes what nobody uses.
  static void Release(const std::vector<std::string>& paths);
};
}  // namespace test
