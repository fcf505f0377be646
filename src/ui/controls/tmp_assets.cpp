#include "ui/controls/tmp_assets.h"

#include <algorithm>
#include <ranges>

#include "foundation/system/engine_prop_utils.h"

using namespace platform;

Ref<Material> TMPAssets::GetMaterial(std::string_view key) const {
  if (key.empty()) return nullptr;
  const auto hasName = [&](Ref<Material> material) { return material && material->name == key; };
  const auto lastFirst = std::views::reverse(fontMatrials);
  const auto found = std::ranges::find_if(lastFirst, hasName);
  if (found == lastFirst.end()) return nullptr;
  const Ref<Material> material = *found;
  if (EnginePropUtils::Instance().IsEditor && material->shader) {
    const Ref<Shader> builtIn = Shader::Find(material->shader->name);
    if (builtIn) material->shader = builtIn;
  }
  return material;
}
