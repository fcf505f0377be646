#include "platform/render/pose.h"

#include <algorithm>

#include "platform/picture/pictures.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/scene/scene_object.h"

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
    if (!renderer || !renderer->mesh) {
      part = {};
    } else if (!part.IsOf(*renderer) || !part.Copy()) {
      part.Learn(*renderer);
      part.Copy();
    }
  }
}

std::shared_ptr<const Geometry> Pose::GetShape() const {
  std::vector<MeshPart> shapes;
  for (const Part& part : parts) {
    if (part.mesh) shapes.push_back(part.GetShape());
  }
  return std::make_shared<Geometry>(Merge(shapes));
}

bool Pose::Part::IsOf(const SkinnedMeshRenderer& renderer) const {
  if (mesh != renderer.mesh->geometry) return false;
  if (joints[bones.back()].transform.GetHandle() != renderer.GetTransform().GetHandle()) return false;
  for (size_t i = 0; i + 1 < bones.size() && i < renderer.bones.size(); ++i) {
    if (joints[bones[i]].transform.GetHandle() != renderer.bones[i].GetHandle()) return false;
  }
  return true;
}

void Pose::Part::Learn(const SkinnedMeshRenderer& renderer) {
  mesh = renderer.mesh->geometry;
  joints.clear();
  bones.clear();
  for (size_t i = 0; i < mesh->boneEnds.size(); ++i) {
    Transform* const follows = i < renderer.bones.size() ? renderer.bones[i].Get() : nullptr;
    bones.push_back(TakeIn(follows ? *follows : renderer.GetTransform()));
  }
  bones.push_back(TakeIn(renderer.GetTransform()));
}

int32_t Pose::Part::TakeIn(Transform& transform) {
  const auto known = std::ranges::find(joints, Ref(transform), &Joint::transform);
  if (known != joints.end()) return known - joints.begin();
  const Ref<SceneObject> above = transform.GetOwner().GetParent();
  const int32_t parent = above ? TakeIn(above->GetTransform()) : -1;
  joints.push_back({transform, above, parent});
  return joints.size() - 1;
}

bool Pose::Part::Copy() {
  for (Joint& joint : joints) {
    const Transform* const now = joint.transform.Get();
    if (!now || now->GetOwner().GetParent().GetHandle() != joint.above.GetHandle()) return false;
    joint.local = {now->GetLocalPosition(), now->GetLocalRotation(), now->GetLocalScale()};
  }
  return true;
}

MeshPart Pose::Part::GetShape() const {
  std::vector<Matrix> places;
  std::vector<Quaternion> turns;
  for (const auto& [transform, above, parent, local] : joints) {
    const Matrix place = Matrix::Compose(local.position, local.rotation, local.scale);
    places.push_back(parent < 0 ? place : places[parent] * place);
    turns.push_back(parent < 0 ? local.rotation : turns[parent] * local.rotation);
  }
  std::vector<Matrix> toWorld;
  for (const int32_t bone : bones) toWorld.push_back(places[bone]);
  const Vector3 position = toWorld.back().TransformPoint({});
  if (toWorld.size() > 1) toWorld.pop_back();
  return {Bend(*mesh, toWorld), Inverse(Matrix::Compose(position, turns[bones.back()], Vector3::One))};
}
}  // namespace platform
