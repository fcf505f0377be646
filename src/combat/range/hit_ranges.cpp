#include "combat/range/hit_ranges.h"

#include <cmath>

#include "foundation/system/engine_prop_utils.h"
#include "platform/math/scalar.h"
#include "platform/render/mesh_renderer.h"

using namespace platform;

namespace {
struct RangeNames : foundation::Names<RangeNames> {
  const std::string _MainColor = Text(11115);
  const std::string SectorRange = Text(11116);
};

// A slice toward +x: first its bottom, then its top, and its two straight sides. The arc is open.
Ref<Mesh> MakeSector(float radius, float angle, float height) {
  constexpr uint32_t Segments = 3, Top = Segments + 2;
  const float whole = ToRadians(angle);
  Geometry sector;
  for (const float y : {0.0f, height}) {
    const auto add = [&](Vector3 place) {
      sector.vertices.push_back(
          {.position = place, .normal = Vector3::Up, .texturePoint = {place.x, place.z}});
    };
    add({0, y, 0});
    for (uint32_t i = 0; i <= Segments; ++i) {
      const float turn = whole / 2 - whole * static_cast<float>(i) / Segments;
      add({radius * std::cos(turn), y, radius * std::sin(turn)});
    }
  }
  for (const uint32_t center : {0u, Top})
    for (uint32_t i = 1; i <= Segments; ++i) sector.triangles.push_back({center, center + i, center + i + 1});
  constexpr uint32_t Last = Top - 1;
  for (const auto& wall :
       {std::array{1u, Top, 0u}, {Top + 1, Top, 1u}, {0u, Top, Last}, {Last, Top, Top + Last}})
    sector.triangles.push_back(wall);
  return Mesh::Create(RangeNames::Instance().SectorRange, std::move(sector));
}
}  // namespace

void BaseRange::OnCreated() { mesh = GetOwner().FindChild("Mesh"); }

void BaseRange::Begin(Vector3 origin, Color color, float seconds) {
  GetTransform().SetPosition(origin);
  endTime = EnginePropUtils::Now() + seconds;
  mesh->Get<Renderer>()->GetOwnMaterial()->SetColor(RangeNames::Instance()._MainColor, color);
}

void BaseRange::OnFrame() {
  if (endTime < EnginePropUtils::Now()) Stop();
}

void SphereRange::Reset(float radius) { GetTransform().SetLocalScale(Vector3::One * (2 * radius)); }

void CylinderRange::Reset(float radius, float height) {
  GetTransform().SetLocalScale({2 * radius, height, 2 * radius});
}

void RectangleRange::Reset(Vector3 forward, float length, float width, float height) {
  GetTransform().SetForward(forward);
  GetTransform().SetLocalScale({width, height, length});
}

void SectorRange::OnCreated() {
  BaseRange::OnCreated();
  GetOwner().SetName(RangeNames::Instance().SectorRange);
}

void SectorRange::Reset(Vector3 forward, float newRadius, float newAngle, float height) {
  GetTransform().SetForward(forward);
  if (newRadius == radius && newAngle == angle) return;
  radius = newRadius;
  angle = newAngle;
  const Ref<Mesh> sector = MakeSector(radius, angle, height);
  mesh->Get<MeshRenderer>()->mesh = sector;
  meshes = {};
  meshes.Add(sector);
}
