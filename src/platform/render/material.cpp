#include "platform/render/material.h"

namespace platform {
Ref<Material> Material::Create(Ref<Shader> shader) {
  if (!shader) throw Error("a material cannot be made without a shader");
  const Ref<Material> material = Store(std::unique_ptr<Material>(new Material(shader->name)));
  material->shader = shader;
  return material;
}

Ref<Material> Material::FromDescription(const MaterialDescription& description) {
  const Ref<Shader> shader = Shader::Find(description.shader);
  if (!shader) throw Error("there is no built-in shader \"{}\"", description.shader);
  const Ref<Material> material = Create(shader);
  if (!description.name.empty()) material->name = description.name;
  for (const auto& [property, color] : description.colors) material->SetColor(property, color);
  return material;
}

Ref<Material> Material::Copy(const Material& source) {
  const Ref<Material> copy = Store(std::unique_ptr<Material>(new Material(source.name)));
  copy->Become(source);
  return copy;
}

void Material::Become(const Material& other) {
  static_cast<ShaderValues&>(*this) = other;
  shader = other.shader;
  keywords = other.keywords;
  renderQueue = other.renderQueue;
}

bool Material::HasProperty(std::string_view property) const {
  return shader && shader->GetProperties().IsStored(property);
}

int32_t Material::GetRenderQueue() const {
  if (renderQueue >= 0) return renderQueue;
  return shader ? shader->renderQueue : ShaderDescription::OpaqueQueue;
}

bool Material::HasSeeThroughShader() const {
  return shader && shader->renderQueue >= ShaderDescription::FirstSeeThroughQueue;
}
}  // namespace platform
