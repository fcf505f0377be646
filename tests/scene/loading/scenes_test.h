#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "scene/loading/scene_mgr.h"
#include "support/assets_test.h"

namespace test {
// The scenes "A" to "D" with all that a setting can name, also in their plainer forms "A_L" to "D_L".
class ScenesTest : public AssetsTest {
 protected:
  using Texts = std::vector<std::string>;

  ScenesTest();

  // Two static objects, a light map and a sky. It is left and entered within the call.
  static SceneSetting At(std::string_view name);
  // Until all is there.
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
