#pragma once

#include <string>

#include "platform/render/material.h"

namespace resource {
// The material with which an effect draws, made when it is first needed.
class EffectMaterial {
 public:
  // Gives the name of the shader. It is asked late, since editors make effects before the text table is
  // there.
  using ShaderName = const std::string& (*)();

  explicit EffectMaterial(ShaderName shaderName) : shaderName(shaderName) {}
  ~EffectMaterial() { DestroyNow(material); }
  EffectMaterial(const EffectMaterial&) = delete;

  // Null, after one error line, if the shader is missing or the device cannot run it.
  platform::Ref<platform::Material> Get();

 private:
  platform::Ref<platform::Material> Make() const;

  const ShaderName shaderName;
  bool isMade = false;
  platform::Ref<platform::Material> material;
};
}  // namespace resource
