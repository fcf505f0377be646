#pragma once

#include <optional>

#include "graphics/effects/own_material_effect.h"
#include "platform/math/color.h"
#include "platform/math/curve.h"
#include "platform/math/vector.h"

namespace graphics {
// The base of all marks that grow on the ground. They stand still while the game does.
class GrowingMark : public OwnMaterialEffect {
 public:
  bool hasAnimation = true;  // else the mark has its full size
  // Without keys the curve becomes a straight line, forth and back. For a mark that grows once, it ends with
  // `CurveWrap::Hold`.
  platform::Curve animCurv{.keys = {}};
  float duration = 1;  // seconds for each 1 of the curve's time

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  // `share` comes from the curve; nothing for a mark that does not grow.
  virtual void Show(const std::optional<float>& share) = 0;

  float animT = 0;
};

// Grows by its scale, as warnings do.
class ScaledMark : public GrowingMark {
 public:
  float thickness = 0.02f;  // of the edge, in metres; a change after the first frame does not count
  float internalAlpha = 0.5f;
  platform::Color baseColor{1, 0.1f, 0.1f, 1};

 protected:
  void OnFirstFrame() override;

 private:
  void Show(const std::optional<float>& share) override;
  virtual platform::Vector3 ScaleAt(float share, platform::Vector3 own) const = 0;

  std::optional<platform::Vector3> ownScale;  // kept while the mark grows
};
}  // namespace graphics

class CircleGradientViaScale final : public graphics::ScaledMark {
 public:
  float maxScale = 1, minScale = 0;  // its width, in metres

 private:
  platform::Vector3 ScaleAt(float share, platform::Vector3 own) const override;
};

// A rectangle that grows in width.
class EdgeGradientViaScaleX final : public graphics::ScaledMark {
 public:
  float maxScaleX = 1, minScaleX = 0;
  float width = 1;  // content may name it, without effect

 private:
  platform::Vector3 ScaleAt(float share, platform::Vector3 own) const override;
};

// A sector that grows in length.
class SpotGradientViaRadius final : public graphics::ScaledMark {
 public:
  SpotGradientViaRadius() { thickness = 0.008f; }

  float maxAngle = 90;  // degrees from side to side
  float minAngle = 0;   // content may name it, without effect
  float maxRadius = 1, minRadius = 0;

 private:
  void OnFirstFrame() override;
  platform::Vector3 ScaleAt(float share, platform::Vector3 own) const override;
};

// A sector that opens. Its object, whose scale tells its length, stays as it is.
class SpotGradientViaParams final : public graphics::GrowingMark {
 public:
  float MaxEdgeWidth = 40;  // how many times as wide as its edge the sector is at most
  float maxAngle = 45, minAngle = 0;
  float endWidth = 1;  // content may name it, without effect

 private:
  void Show(const std::optional<float>& share) override;
};
