#include "platform/render/skinned_mesh_renderer.h"

#include <algorithm>
#include <optional>

#include "platform/picture/pictures.h"
#include "platform/render/sight.h"

namespace platform {
Figure SkinnedMeshRenderer::GetFigure() const {
  if (!mesh) return {};
  if (mesh->geometry->boneEnds.empty()) return {mesh->geometry, GetTransform().GetLocalToWorld()};
  Pictures::Instance().Count(&PictureWork::bent);
  const auto bent = std::make_shared<Geometry>(*mesh->geometry);
  uint32_t place = 0;
  for (size_t i = 0; i < bent->boneEnds.size(); ++i) {
    const Matrix toWorld = GetBoneToWorld(i);
    for (; place < bent->boneEnds[i]; ++place) {
      Vertex& vertex = bent->vertices[place];
      vertex.position = toWorld.TransformPoint(vertex.position);
      vertex.normal = toWorld.TransformDirection(vertex.normal);
    }
  }
  return {bent, Matrix()};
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
