#include "platform/render/renderer.h"

#include "platform/render/sight.h"

namespace platform {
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
    if (static_cast<const Renderer&>(source).copies.Contains(material)) MakeOwn(material);
  }
}

void Renderer::OnCreated() { Sight::Instance().Add(*this); }
void Renderer::OnDestroyed() { Sight::Instance().Lose(*this); }

bool Renderer::IsIn(const Frustum& view) const { return view.Touches(GetBounds()); }

void Renderer::MakeOwn(Ref<Material>& material) {
  if (!material || copies.Contains(material)) return;
  material = Material::Copy(*material);
  copies.Add(material);
}
}  // namespace platform
