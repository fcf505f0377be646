#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "platform/math/box.h"
#include "platform/math/matrix.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/scene/transform.h"

namespace platform {
struct Frustum;

// What something looks like at one moment.
struct Figure {
  std::shared_ptr<const Geometry> geometry;  // null if there is nothing to see
  Matrix toWorld;
};

// The base of all that draws an object with a list of materials. Any of those may be null.
class Renderer : public Component {
 public:
  // The materials themselves: a change to one shows on all who share it. The singular means the first, which
  // is null in an empty list.
  const std::vector<Ref<Material>>& GetSharedMaterials() const { return materials; }
  Ref<Material> GetSharedMaterial() const { return materials.empty() ? nullptr : materials.front(); }
  void SetSharedMaterials(std::vector<Ref<Material>> list) { materials = std::move(list); }
  void SetSharedMaterial(Ref<Material> material);

  // The materials, after each was replaced by a copy for this renderer alone, unless it is one already. Such
  // a copy lasts as long as the renderer, so it can be set aside and put back; a pooled renderer should do
  // that, since each new shared material makes one more. A copied object gets its own.
  const std::vector<Ref<Material>>& GetOwnMaterials();
  Ref<Material> GetOwnMaterial();

  // What pictures draw. Nobody else asks.
  virtual Figure GetFigure() const { return {}; }
  // The box in the world that holds what it draws now; if that is nothing, its place.
  virtual Box GetBounds() const { return {GetTransform().GetPosition(), {}}; }
  // Whether a view touches these bounds. That is asked in each frame, unless there is a rigid mesh.
  virtual bool IsIn(const Frustum& view) const;
  // True if the bounds were in the view of a camera at the end of the last frame.
  bool IsVisible() const { return isVisible; }

  // Values that go before those of its materials, and need no copy of them. A copied object starts without.
  ShaderValues propertyBlock;

  int32_t sortingOrder = 0;
  bool castsShadows = true;
  bool receivesShadows = true;
  bool hasMotionVectors = true;
  int32_t lightmapIndex = -1;  // none
  Vector4 lightmapScaleOffset{1, 1, 0, 0};
  int32_t staticBatch = 0;  // the instance id of the object with which `CombineStaticMeshes` was called, or 0

 protected:
  Renderer() = default;

  void FinishCopy(const Component& source) override;

 private:
  friend class Sight;

  // If its bounds follow from a mesh and the place of its object alone, that mesh.
  virtual Ref<Mesh> GetRigidMesh() const { return nullptr; }

  void OnCreated() final;
  void OnMoved() final { hasMoved = true; }
  void OnDestroyed() final;

  void MakeOwn(Ref<Material>& material);

  bool isVisible = false;
  bool hasMoved = true;  // since somebody last looked

  std::vector<Ref<Material>> materials;
  OwnedAssets copies;  // these end after the last calls, in which other components may still use them
};
}  // namespace platform
