#include "combat/move/ray_refection_info.h"

#include "config/lookups/global_params_helper.h"
#include "view/input/game_ray_utils.h"

using namespace platform;

namespace {
float GetHundredths(GlobalParamId id) { return global_params_helper::GetInt(id) / 100.0f; }
}  // namespace

void RayRefectionInfo::SetInfo(const Ray& ray, const Hit& hit, Vector3 target) {
  castRay = ray;
  raycastHit = hit;
  oldTargetPosition = target;
  reboundRatio = GetHundredths(GlobalParamId::rebound_speed_rate);
  criticalDistance = GetHundredths(GlobalParamId::rebound_distance);
}

Vector3 RayRefectionInfo::GetReflectionDirection() const {
  return GameRayUtils::CalcReflectionDirection(GetRayDirection(), raycastHit);
}

// The rest of the way goes on in the mirror, and is then pulled back to the wall.
Vector3 RayRefectionInfo::CalcReflectPosition() {
  const float wholeWay = Length(oldTargetPosition - castRay.origin);
  const Vector3 mirrored = raycastHit.point + GetReflectionDirection() * (wholeWay - raycastHit.distance);
  const float half = Length(mirrored - oldTargetPosition) / 2;
  const Vector3 landing = mirrored - raycastHit.normal * (half * (1 - reboundRatio * reboundRatio));
  boundDistance = half - Length(landing - mirrored);
  avatarRotation = Unit(raycastHit.point - landing);
  return landing;
}
