#include "resource/reskin/ios_vest_setting.h"

#include <algorithm>

#include "foundation/files/io_utils.h"
#include "foundation/text/a10001.h"
#include "platform/render/material.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene_object.h"
#include "resource/assembly/asset_creator.h"

using namespace platform;

namespace {
struct VestNames : foundation::Names<VestNames> {
  // The first of these that a material has is tinted.
  const std::string ColorProperties[4] = {Text(11194), "_Color", Text(11195), Text(11196)};
  const std::string PlainTextureProperty = Text(11199);
  const std::string TERRAIN_SHADER = Text(11197);
  const std::string TerrainEntry = Text(11198);  // stands for the grounds of terrains among the shaders
};

struct PlainTexture {
  const Ref<Texture> polyTexture = Texture::Create(128, 128);
};
}  // namespace

void IOSVestSetting::DoModifyMaterialColor(Material& material) const {
  const VestNames& names = VestNames::Instance();
  const auto* property = std::ranges::find_if(
      names.ColorProperties, [&](const std::string& name) { return material.HasProperty(name); });
  if (property == std::end(names.ColorProperties)) return;
  const IOSVestShaderData* data =
      VestColorMap.Find(IOUtils::GetFileNameWithoutExtention(material.shader->name));
  material.SetColor(*property, data ? data->color : VestColorDefault);
  if (data && data->poly)
    material.SetTexture(names.PlainTextureProperty, Singleton<PlainTexture>().polyTexture);
}

void IOSVestSetting::Repaint(Terrain& terrain) const {
  const VestNames& names = VestNames::Instance();
  if (const Ref<Shader> shader = AssetCreator::GetShader(names.TERRAIN_SHADER)) {
    terrain.material = Material::Create(shader);
    terrain.GetOwner().madeAssets.Add(terrain.material);
    DoModifyMaterialColor(*terrain.material);
  }
  const IOSVestShaderData* data = VestColorMap.Find(names.TerrainEntry);
  if (!data || !data->poly) return;
  for (TerrainLayer& layer : terrain.layers) layer.texture = Singleton<PlainTexture>().polyTexture;
}
