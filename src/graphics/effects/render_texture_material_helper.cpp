#include "graphics/effects/render_texture_material_helper.h"

#include "foundation/text/a10001.h"
#include "platform/core/engine_log.h"

using namespace platform;

namespace {
struct SceneTexProperty : foundation::Names<SceneTexProperty> {
  const std::string _SceneTex = Text(655);
};
}  // namespace

void RenderTextureMaterialHelper::OnEnabled() {
  const auto& loader = Shared().curRTLoader;
  if (!loader) return EngineLog::Warning("curRTLoader is null!");
  const Ref<RenderTexture> texture = loader->LoadRenderTexture();
  if (!texture) return EngineLog::Warning("RenderTexture is null!");
  const Ref<Material> material = GetMaterial();
  const std::string& property = SceneTexProperty::Instance()._SceneTex;
  if (material && material->HasProperty(property)) material->SetTexture(property, texture);
}
