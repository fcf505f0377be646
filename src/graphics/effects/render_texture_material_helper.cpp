/*
 * Fetches a picture on enabling and keeps it until a material with the right property can take it.
 * `OnEnabled` tries at once, and `OnFrame` tries again each frame until that works.
 */
#include "graphics/effects/render_texture_material_helper.h"

#include <utility>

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
  picture = loader->LoadRenderTexture();
  if (!picture) return EngineLog::Warning("RenderTexture is null!");
  OnFrame();
}

// The things of a scene may get their materials late.
void RenderTextureMaterialHelper::OnFrame() {
  const Ref<Material> material = picture ? GetMaterial() : nullptr;
  const std::string& property = SceneTexProperty::Instance()._SceneTex;
  // The exchange empties `picture`, so that the frames after the handover do nothing more.
  if (material && material->HasProperty(property))
    material->SetTexture(property, std::exchange(picture, nullptr));
}
