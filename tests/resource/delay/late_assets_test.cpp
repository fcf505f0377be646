/*
 * Gives the late-loading tests their world and their measures. The constructor and a restart both
 * go through SetUpWorld; Pass then drives frames so that late parts can arrive, and Look and
 * CountLoads turn the outcome into strings and numbers for comparison.
 */
#include "resource/delay/late_assets_test.h"

#include <fmt/ranges.h>

#include <utility>

#include "resource/delay/delayed_config.h"
#include "resource/delay/delayed_renderer_assembler.h"
#include "resource/pool/asset_status.h"

namespace test {
using namespace platform;

LateAssetsTest::LateAssetsTest() { SetUpWorld(); }

void LateAssetsTest::OnRestarted() {
  DescribedAssetsTest::OnRestarted();
  SetUpWorld();
}

void LateAssetsTest::SetUpWorld() {
  DelayedConfig::Instance().InitConfig();
  camera = SceneObject::Create("Camera")->Add<Camera>();
  loads = 0;
}

std::vector<DescribedAssetsTest::Item> LateAssetsTest::Painted(const std::string& name) {
  return {{name + ".png.u", "cube texture", "{}"},
          {name + "_shadow.u", "text",
           fmt::format(R"({{"type": "material", "shader": "Shader$Glass.u", "propertyList": [
             ["TexEnv", "_MainTex", "{}.png.u", "0", "0", "1", "1"]]}})",
                       name)}};
}

void LateAssetsTest::Pass(int frames) {
  for (int frame = 0; frame < frames; ++frame) {
    Settle();
    Step();
    // A plain Step leaves this check out, so tests that call Step instead can catch renderers
    // still waiting.
    DelayedRendererAssembler::UpdateCheck();
  }
}

std::string LateAssetsTest::Look(Ref<SceneObject> object) { return Look(object->Require<Renderer>()); }

std::string LateAssetsTest::Look(const Renderer& renderer) {
  const Ref<Shader> transparent = Shader::Find("Quarn/Legacy Shaders/Transparent/Diffuse");
  Texts looks;
  for (const Ref<Material>& material : renderer.GetSharedMaterials()) {
    const Ref<Texture> picture = material ? material->GetTexture("_MainTex") : nullptr;
    // One fully transparent material in one slot is enough to call the whole renderer hidden,
    // whatever the other slots hold.
    if (material && material->shader == transparent && material->GetColor("_Color").a == 0) return "hidden";
    looks.push_back(material ? material->name + (picture ? ' ' + picture->name : "") : "none");
  }
  return fmt::format("{}", fmt::join(looks, ", "));
}

int LateAssetsTest::CountLoads() {
  // The new total replaces the old one: after totals of 4 and then 5 the second call returns 1.
  // Tests also call this without using the result, to start counting afresh.
  const int before = std::exchange(loads, AssetStatus::GetLoadAssetCount());
  return loads - before;
}
}  // namespace test
