#include "platform/render/skinned_mesh_renderer.h"

#include <algorithm>
#include <optional>

#include "platform/render/pose.h"
#include "platform/render/sight.h"

namespace platform {
Figure SkinnedMeshRenderer::GetFigure() const {
  if (!mesh) return {};
  if (mesh->geometry->boneEnds.empty()) return {mesh->geometry, GetTransform().GetLocalToWorld()};
  std::vector<Matrix> places;
  PlaceBones(places);
  return {Bend(*mesh->geometry, places), Matrix()};
}

void SkinnedMeshRenderer::PlaceBones(std::vector<Matrix>& places) const {
  const size_t count = mesh ? mesh->geometry->boneEnds.size() : 0;
  places.resize(std::max<size_t>(count, 1));
  places.front() = GetTransform().GetLocalToWorld();
  for (size_t i = 0; i < count; ++i) places[i] = GetBoneToWorld(i);
}

Box SkinnedMeshRenderer::GetBounds() const {
  if (const Ref<Mesh> rigid = GetRigidMesh()) return GetTransform().GetLocalToWorld() * rigid->bounds;
  if (!mesh || mesh->boneBounds.empty()) return Renderer::GetBounds();
  std::optional<Box> bounds;
  for (const auto& [bone, box] : mesh->boneBounds) {
    const Box part = GetBoneToWorld(bone) * box;
    bounds = bounds ? Around(*bounds, part) : part;
  }
  return *bounds;
}

Ref<Mesh> SkinnedMeshRenderer::GetRigidMesh() const {
  return mesh && mesh->geometry->boneEnds.empty() ? mesh : nullptr;
}

bool SkinnedMeshRenderer::IsIn(const Frustum& view) const {
  if (!mesh || mesh->boneBounds.empty()) return Renderer::IsIn(view);
  return std::ranges::any_of(mesh->boneBounds, [&](const BoneBounds& bounds) {
    return view.Touches(GetBoneToWorld(bounds.bone) * bounds.box);
  });
}

Matrix SkinnedMeshRenderer::GetBoneToWorld(size_t bone) const {
  const Transform* follows = bone < bones.size() ? bones[bone].Get() : nullptr;
  return (follows ? *follows : GetTransform()).GetLocalToWorld();
}
}  // namespace platform
