#include "platform/render/skinned_mesh_renderer.h"

#include "platform/picture/pictures.h"

namespace platform {
Figure SkinnedMeshRenderer::GetFigure() const {
  if (!mesh) return {};
  if (mesh->geometry->boneEnds.empty()) return {mesh->geometry, GetTransform().GetLocalToWorld()};
  Pictures::Instance().Count(&PictureWork::bent);
  const auto bent = std::make_shared<Geometry>(*mesh->geometry);
  uint32_t place = 0;
  for (size_t i = 0; i < bent->boneEnds.size(); ++i) {
    const Transform& bone = i < bones.size() && bones[i] ? *bones[i] : GetTransform();
    const Matrix toWorld = bone.GetLocalToWorld();
    for (; place < bent->boneEnds[i]; ++place) {
      Vertex& vertex = bent->vertices[place];
      vertex.position = toWorld.TransformPoint(vertex.position);
      vertex.normal = toWorld.TransformDirection(vertex.normal);
    }
  }
  return {bent, Matrix()};
}
}  // namespace platform
