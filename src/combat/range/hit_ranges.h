#pragma once

#include "combat/range/pooled_range.h"
#include "engine/core/constants/path_utils.h"
#include "platform/math/color.h"
#include "platform/render/asset.h"
#include "platform/render/mesh.h"

// The shapes in which fights look for somebody, as developers see them. Each is shown for some seconds of
// real time. Lengths are in metres, and an angle is the whole one, in degrees.
class BaseRange : public PooledRange {
 public:
  static constexpr std::string_view Home = "_RangePool";

  // `sizes` are those of the shape's `Reset`.
  template <class Shape, class... Sizes>
  static void Draw(platform::Vector3 origin, platform::Color color, float seconds, Sizes... sizes) {
    Take<Shape>([=](Shape& range) {
      range.Begin(origin, color, seconds);
      range.Reset(sizes...);
      range.Play();
    });
  }

 protected:
  BaseRange() : PooledRange(Home) {}

  void OnCreated() override;

  platform::Ref<platform::SceneObject> mesh;  // the child that one sees

 private:
  void Begin(platform::Vector3 origin, platform::Color color, float seconds);
  void OnFrame() final;

  double endTime = 0;
};

class SphereRange final : public BaseRange {
 public:
  static const std::string& Path() { return PathUtils::Instance().SphereRangePath; }
  void Reset(float radius);
};

class CylinderRange final : public BaseRange {
 public:
  static const std::string& Path() { return PathUtils::Instance().CylinderRangePath; }
  void Reset(float radius, float height);
};

class RectangleRange final : public BaseRange {
 public:
  static const std::string& Path() { return PathUtils::Instance().RectangleRangePath; }
  void Reset(platform::Vector3 forward, float length, float width, float height);
};

class SectorRange final : public BaseRange {
 public:
  static const std::string& Path() { return PathUtils::Instance().SectorRangePath; }
  void Reset(platform::Vector3 forward, float radius, float angle, float height);

 private:
  void OnCreated() override;

  // The mesh is made anew only if one of these changes.
  float radius = 0, angle = 0;
  platform::OwnedAssets meshes;
};
