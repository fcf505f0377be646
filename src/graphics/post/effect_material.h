#pragma once

#include <cstdint>

#include "platform/render/material.h"

namespace graphics {
// The material with which an effect draws. It is made for the first picture and ends with the effect.
class EffectMaterial {
 public:
  // The number is that of the shader's name in the text table.
  explicit EffectMaterial(int32_t shaderNameId) : shaderNameId(shaderNameId) {}
  ~EffectMaterial() { DestroyNow(material); }
  EffectMaterial(const EffectMaterial&) = delete;

  // Null, after one error line, if the shader is missing or the device cannot run it.
  platform::Ref<platform::Material> Get();

 private:
  platform::Ref<platform::Material> Make() const;

  const int32_t shaderNameId;
  bool isMade = false;
  platform::Ref<platform::Material> material;
};
}  // namespace graphics
