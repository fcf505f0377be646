/*
 * Fills a test's asset pool from a short list: StartWith writes one bundle per item and a shared
 * one with shaders, registers them and preloads the shaders before the test goes on, while Release
 * gives assets back and clears the pool.
 */
#include "resource/assembly/described_assets_test.h"

namespace test {
using platform::BundleWriter;

void DescribedAssetsTest::StartWith(const std::vector<Item>& items) {
  Put("Shader.folder.u", BundleWriter()
                             .Add("Diffuse", "shader", "{}")
                             .Add("Glass", "shader", R"({"renderQueue": 3000})")
                             .Add("Model", "shader", "{}")
                             .Add("Quarn/VORN2/Particles/VORN2_ParticlesBlend43", "shader", "{}")
                             .Add("Default-Particle", "cube texture", "{}"));
  std::vector<Bundle> bundles{{"Shader.folder.u", 8}};
  std::vector<Asset> assets{{"shaders", {"Shader.folder.u"}}};
  for (const auto& [path, kind, blob, needs, asset] : items) {
    // The entry is named after the path up to its first dot: "Canvas.png.u" holds "Canvas",
    // "Canvas_shadow.u" holds "Canvas_shadow".
    Put(path, BundleWriter().Add(path.substr(0, path.find('.')), kind, blob));
    bundles.push_back({path});
    assets.push_back({asset.empty() ? path : asset, needs});
    // The item's own bundle comes last, after those it needs.
    assets.back().bundles.push_back(path);
  }
  Start(bundles, assets);
  Pool().PreloadAsset({"shaders"}, {});
  Finish();
}

void DescribedAssetsTest::Release(const std::vector<std::string>& paths) {
  for (const std::string& path : paths) Pool().Release(path);
  // This runs for an empty list too, so Release({}) is a plain clearing.
  Pool().DeleteZeroReferencedAsset();
  Step();
}
}  // namespace test
