#include "platform/render/renderer.h"

#include <algorithm>

namespace platform {
// Not in `OnDestroyed`: templates get no hooks, and those of the other components may still use the copies.
Renderer::~Renderer() {
  for (const Ref<Material>& copy : copies) DestroyNow(copy);
}

void Renderer::SetSharedMaterial(Ref<Material> material) {
  if (materials.empty()) materials.emplace_back();
  materials.front() = material;
}

const std::vector<Ref<Material>>& Renderer::GetOwnMaterials() {
  for (Ref<Material>& material : materials) MakeOwn(material);
  return materials;
}

Ref<Material> Renderer::GetOwnMaterial() {
  if (!materials.empty()) MakeOwn(materials.front());
  return GetSharedMaterial();
}

// The copies of the source go when the source goes.
void Renderer::FinishCopy(const Component& source) {
  for (Ref<Material>& material : materials) {
    if (static_cast<const Renderer&>(source).Owns(material)) MakeOwn(material);
  }
}

bool Renderer::Owns(Ref<Material> material) const {
  return std::ranges::find(copies, material) != copies.end();
}

void Renderer::MakeOwn(Ref<Material>& material) {
  if (!material || Owns(material)) return;
  std::erase(copies, nullptr);
  material = copies.emplace_back(Material::Copy(*material));
}
}  // namespace platform
