#pragma once

#include "platform/math/color.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"
#include "platform/ui/shape_changer.h"

namespace platform {
// Gives the graphic of its object a rim.
class Outline final : public Component, public ShapeChanger {
 public:
  Color GetColor() const { return color; }
  void SetColor(Color value);

  // How far the rim stands out, sideways and up.
  Vector2 GetDistance() const { return distance; }
  void SetDistance(Vector2 value);

  // Lays the shape below itself once for each corner, moved there.
  void ChangeShape(Geometry& shape) const override;

 private:
  void OnEnabled() override { Redraw(); }
  void OnDisabled() override { Redraw(); }

  void Redraw() const;

  Color color{0, 0, 0, 0.5f};
  Vector2 distance{1, -1};
};
}  // namespace platform
