#pragma once

#include <string>

#include "graphics/post/post_effect_names.h"
#include "platform/render/material.h"

namespace graphics {
// The material with which an effect draws, made for the first picture.
class EffectMaterial {
 public:
  using ShaderName = const std::string PostEffectNames::*;

  explicit EffectMaterial(ShaderName shaderName) : shaderName(shaderName) {}
  ~EffectMaterial() { DestroyNow(material); }
  EffectMaterial(const EffectMaterial&) = delete;

  // Null, after one error line, if the shader is missing or the device cannot run it.
  platform::Ref<platform::Material> Get();

 private:
  platform::Ref<platform::Material> Make() const;

  const ShaderName shaderName;  // looked up late, since editors make effects before the text table is there
  bool isMade = false;
  platform::Ref<platform::Material> material;
};
}  // namespace graphics
