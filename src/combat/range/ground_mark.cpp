#include "combat/range/ground_mark.h"

#include <optional>

#include "combat/range/origin_adjust.h"
#include "engine/core/constants/path_utils.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/time/timer_heap.h"
#include "graphics/effects/ground_marks.h"
#include "platform/render/renderer.h"
#include "resource/pool/object_pool.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace combat {
namespace {
using enum TargetRangeType;

// How a template becomes one of the marks.
struct MarkSpec {
  TargetRangeType shape;
  bool isFill;
  const std::string PathUtils::*path;
  std::optional<float> pitch;  // out of the mark's direction; if missing, it lies as its template does
  Vector3 (*scale)(const GroundMark& mark);
};

constexpr float LaidDown = 270;  // of a template that stands upright

Vector3 Unscaled(const GroundMark&) { return Vector3::One; }
Vector3 ByDiameter(const GroundMark& mark) { return Vector3::One * (2 * mark.length); }
Vector3 ByRadius(const GroundMark& mark) { return {1, 1, mark.length}; }
Vector3 BySides(const GroundMark& mark) { return {mark.width, mark.length, 1}; }

constexpr MarkSpec Specs[] = {
    {SphereRange, false, &PathUtils::EarlyWarningCirclePath, {}, ByDiameter},
    {SphereRange, true, &PathUtils::EarlyWarningCirclePath, LaidDown, Unscaled},
    {SectorRange, false, &PathUtils::EarlyWarningSpotRadiusPath, 0, ByRadius},
    {SectorRange, true, &PathUtils::EarlyWarningSpotRadiusPath, 0, ByRadius},
    {ForwardRectangleRange, false, &PathUtils::EarlyWarningStraightPath, LaidDown, BySides},
    {ForwardRectangleRange, true, &PathUtils::EarlyWarningStraightPath, LaidDown, BySides},
};

void Place(const GroundMark& mark, const MarkSpec& spec, Transform& transform) {
  transform.SetPosition(mark.position);
  if (spec.pitch)
    transform.SetRotation(Quaternion::Look(mark.direction) *
                          Quaternion::AngleAxis(*spec.pitch, Vector3::Right));
  transform.SetLocalScale(spec.scale(mark));
}

// Each template has a component of its own kind.
void SetGrowth(const GroundMark& mark, const MarkSpec& spec, const SceneObject& object) {
  if (const auto any = object.Get<graphics::GrowingMark>()) {
    any->hasAnimation = spec.isFill;
    any->animCurv.after = CurveWrap::Hold;
    any->duration = mark.growth;
  }
  if (const auto circle = object.Get<CircleGradientViaScale>()) circle->maxScale = 2 * mark.length;
  if (const auto rectangle = object.Get<EdgeGradientViaScaleX>()) rectangle->maxScaleX = mark.width;
  if (const auto sector = object.Get<SpotGradientViaRadius>()) {
    sector->maxAngle = mark.angle;
    sector->maxRadius = mark.length;
  }
}

// A component has its first turn in the next frame. Until then one would see the whole fill, as if the blow
// fell now.
void HideForThisFrame(const SceneObject& object) {
  const auto renderer = object.Get<Renderer>();
  if (!renderer) return;
  renderer->SetEnabled(false);
  TimerHeap::AddTimer(0, 0, Action<bool>::Of<&Component::SetEnabled>(renderer), true);
}

void SetUp(const GroundMark& mark, const MarkSpec& spec, const GroundMark::Paint& paint,
           SceneObject& object) {
  const auto end = Action<>::Of(Ref(object), [object = Ref(object)] { Destroy(object); });
  if (mark.owner != 0) {
    auto* const owner = dynamic_cast<EntityCreature*>(VornWorld::GetEntity(mark.owner));
    if (!owner || !owner->isAlive()) return end();
    owner->OnDeathEvent.Add(end);
  }
  TimerHeap::AddTimer(mark.ms, 0, end);
  HideForThisFrame(object);
  Place(mark, spec, object.GetTransform());
  SetGrowth(mark, spec, object);
  paint(object, spec.isFill);
}
}  // namespace

Vector3 GroundMark::PlaceOf(const Matrix& source, const std::vector<int32_t>& originAdjust, float height) {
  Vector3 offset = OriginAdjust(originAdjust).offset;
  offset.y = height;
  return source.TransformPoint(offset);
}

void GroundMark::Lay(const Paint& paint) const {
  for (const MarkSpec& spec : Specs) {
    if (spec.shape != shape) continue;
    const auto take = [mark = *this, &spec, paint](Ref<SceneObject> object) {
      if (object) SetUp(mark, spec, paint, *object);  // else the log tells why
    };
    ObjectPool::Instance().GetGameObject(PathUtils::Instance().*spec.path,
                                         ObjectPool::GameObjectAction::Unowned(take));
  }
}
}  // namespace combat
