#include "ui/image/irregular_area.h"

#include "foundation/text/a10001.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
struct CornerNames : foundation::Names<CornerNames> {
  const std::string vertex = Text(578);
};
}  // namespace

Geometry IrregularArea::MakeShape() const {
  Geometry shape;
  for (const Ref<SceneObject>& child : GetOwner().GetChildren()) {
    if (child->GetName().starts_with(CornerNames::Instance().vertex))
      shape.vertices.push_back({child->GetTransform().GetLocalPosition(), {}, {}, GetColor()});
  }
  for (uint32_t corner = 2; corner < shape.vertices.size(); ++corner)
    shape.triangles.push_back({0, corner - 1, corner});
  return shape;
}
