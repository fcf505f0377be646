#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "scene/loading/scene_mgr.h"
#include "support/assets_test.h"

namespace test {
// A pool with single assets of the test's own.
class SceneAssetsTest : public AssetsTest {
 protected:
  // Adds an asset in a bundle of its own, which is named like the path with "$" for each "/".
  void Add(const std::string& path, const std::string& name, std::string_view kind, std::string_view blob);
  // Adds an asset that has to be downloaded, and never comes.
  void AddMissing(const std::string& path);
  void StartPool() const { Start(bundles, assets); }
  // Steps until all is there that anybody waits for, which takes less than a second.
  static void Arrive();

 private:
  std::vector<Bundle> bundles;
  std::vector<Asset> assets;
};

// The scenes "A" to "D" with all that a setting can name, also in their plainer forms "A_L" to "D_L".
class ScenesTest : public SceneAssetsTest {
 protected:
  using Texts = std::vector<std::string>;

  ScenesTest();

  // Two static objects, a light map and a sky. The scene is left and entered within the call.
  static SceneSetting At(std::string_view name);
  // Steps until the scene is there.
  void Enter(const SceneSetting& setting);
  // Adds the scene's name to `heard`.
  platform::Action<> Hear(const SceneSetting& setting);

  // The objects without a parent, by name.
  static Texts Standing();
  // The bundles on which somebody holds a reference.
  static Texts Held();
  static std::string Sky();

  std::string heard;
};
}  // namespace test
