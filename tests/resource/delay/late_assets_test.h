#pragma once

#include <string>
#include <vector>

#include "platform/render/camera.h"
#include "platform/render/renderer.h"
#include "resource/assembly/described_assets_test.h"

namespace test {
// Late loading is on, and a camera looks north from the origin.
class LateAssetsTest : public DescribedAssetsTest {
 protected:
  using Texts = std::vector<std::string>;

  // The path of an asset that may come late.
  static constexpr const char* Camp = "Scenes/Camp.prefab";

  LateAssetsTest();
  void OnRestarted() override;

  // The picture "Canvas.png.u" and the description "Canvas_shadow.u" of a material that shows it.
  static std::vector<Item> Canvas() { return Painted("Canvas"); }
  static std::vector<Item> Painted(const std::string& name);

  // Steps as the engine driver does.
  static void Pass(int frames = 30);
  void Turn(float angle) { camera->GetTransform().SetEulerAngles({0, angle, 0}); }

  // What one sees of a renderer: "hidden", or its materials with their pictures, as "Canvas Canvas".
  static std::string Look(platform::Ref<platform::SceneObject> object);
  static std::string Look(const platform::Renderer& renderer);
  // How many bundles have been loaded since the last call.
  int CountLoads();

  platform::Ref<platform::Camera> camera;

 private:
  void SetUpWorld();

  int loads = 0;
};
}  // namespace test
