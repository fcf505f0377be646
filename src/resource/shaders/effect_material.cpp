/*
 * Makes the material of an effect from its named shader at the first request and keeps the
 * outcome, be it a material or null.
 */
#include "resource/shaders/effect_material.h"

#include <utility>

#include "platform/core/engine_log.h"
#include "resource/shaders/shader_runtime.h"

using namespace platform;

namespace resource {
Ref<Material> EffectMaterial::Get() {
  // The flag is set before the attempt, so a failure isn't tried again with each picture and is
  // logged once.
  if (!std::exchange(isMade, true)) material = Make();
  return material;
}

Ref<Material> EffectMaterial::Make() const {
  const Ref<Shader> shader = ShaderRuntime::Instance().loader->Find(shaderName());
  if (!shader) return nullptr;  // the loader has told so
  if (shader->isSupported) return Material::Create(shader);
  EngineLog::Error(fmt::format("this device cannot run the shader \"{}\"", shader->name));
  return nullptr;
}
}  // namespace resource
