#include "platform/render/pose.h"

#include "platform/picture/pictures.h"
#include "platform/render/skinned_mesh_renderer.h"

namespace platform {
std::shared_ptr<const Geometry> Bend(const Geometry& mesh, std::span<const Matrix> bones) {
  Pictures::Instance().Count(&PictureWork::bent);
  const auto bent = std::make_shared<Geometry>(mesh);
  size_t place = 0;
  for (size_t i = 0; i < bones.size(); ++i) {
    const size_t end = mesh.boneEnds.empty() ? mesh.vertices.size() : mesh.boneEnds[i];
    for (; place < end; ++place) {
      Vertex& vertex = bent->vertices[place];
      vertex.position = bones[i].TransformPoint(vertex.position);
      vertex.normal = bones[i].TransformDirection(vertex.normal);
    }
  }
  return bent;
}

void Pose::Bake(std::span<const Ref<SkinnedMeshRenderer>> renderers) {
  parts.resize(renderers.size());
  for (size_t i = 0; i < renderers.size(); ++i) {
    const SkinnedMeshRenderer* const renderer = renderers[i].Get();
    Part& part = parts[i];
    part.mesh = renderer && renderer->mesh ? renderer->mesh->geometry : nullptr;
    if (!part.mesh) continue;
    const Transform& place = renderer->GetTransform();
    part.place = Matrix::Compose(place.GetPosition(), place.GetRotation(), Vector3::One);
    renderer->PlaceBones(part.bones);
  }
}

std::shared_ptr<const Geometry> Pose::GetShape() const {
  std::vector<MeshPart> shapes;
  for (const auto& [mesh, place, bones] : parts) {
    if (mesh) shapes.push_back({Bend(*mesh, bones), Inverse(place)});
  }
  return std::make_shared<Geometry>(Merge(shapes));
}
}  // namespace platform
