#pragma once

#include <string>

#include "platform/render/material.h"

namespace resource {
// The material with which an effect draws, made when it is first needed.
class EffectMaterial {
 public:
  // Of the shader that a member of a class of names tells. It is read late, since editors make effects before
  // the text table is there.
  //   EffectMaterial material = EffectMaterial::Of<&PostEffectNames::ScreenWhite>();
  template <auto Name> static EffectMaterial Of() {
    return EffectMaterial([]() -> const std::string& { return Read(Name); });
  }
  ~EffectMaterial() { DestroyNow(material); }
  EffectMaterial(const EffectMaterial&) = delete;

  // Null, after one error line, if the shader is missing or the device cannot run it.
  platform::Ref<platform::Material> Get();

 private:
  using ShaderName = const std::string& (*)();

  explicit EffectMaterial(ShaderName shaderName) : shaderName(shaderName) {}

  template <class Names> static const std::string& Read(const std::string Names::*name) {
    return Names::Instance().*name;
  }
  platform::Ref<platform::Material> Make() const;

  const ShaderName shaderName;
  bool isMade = false;
  platform::Ref<platform::Material> material;
};
}  // namespace resource
