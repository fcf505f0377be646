/*
 * Answers casts and searches within a sphere. A cast turns its ray into a sweep, has the cast
 * world visit the bodies near it, and asks the solid of each for one contact, which becomes a hit.
 * A ray is the same sweep with radius 0. The single casts keep only the nearest hit, while the
 * others gather what they find and sort it, so that the order in which the tree is walked does not
 * show.
 */
#include "platform/physics/physics.h"

#include <algorithm>
#include <cfloat>
#include <functional>
#include <tuple>

#include "platform/physics/cast_world.h"

namespace platform {
namespace {
// None for a cast that can hit nothing.
std::optional<Sweep> MakeSweep(const Ray& ray, float radius, float length) {
  const Vector3d origin(ray.origin), direction(ray.direction);
  const double size = Length(direction);
  // Put this way round, the test also refuses NaN.
  if (!(length > 0 && radius >= 0 && size > NegligibleLength)) return std::nullopt;
  // The sum is finite only if both parts are, so one test covers the radius and the direction.
  if (!IsFinite(origin) || !std::isfinite(radius + size)) return std::nullopt;
  // An infinite length is allowed and is cut to the largest float.
  return Sweep{origin, direction / size, std::min(length, FLT_MAX), radius};
}

// What the sweep touches from the start, or a ray's origin lies in, is met at distance 0, and all else
// farther on.
template <class AnySolid> std::optional<Contact> Meet(Sweep sweep, const AnySolid& solid) {
  std::optional<Vector3d> touched;
  if (sweep.radius > 0) {
    touched = solid.FindTouched(sweep.origin, sweep.radius);
  } else if (solid.Holds(sweep.origin)) {
    touched = sweep.origin;
  }
  if (touched) {
    const Vector3d away = sweep.origin - *touched;
    const double gap = Length(away);
    // For a ray the touched point is the origin itself, so the gap is 0 and the normal points
    // against the cast.
    return Contact{0, *touched, gap > 0 ? away / gap : -sweep.direction};
  }
  // This fills in the contact of the sweep, which is a copy for this one solid. So no body sees
  // what an earlier one has left there, and an infinite distance means a miss.
  solid.Meet(sweep);
  return std::isfinite(sweep.first.distance) ? std::optional(sweep.first) : std::nullopt;
}

// Calls `take` with the hit of each collider on the way.
template <class Take> void Cast(const Ray& ray, float radius, float length, LayerMask layers, Take take) {
  const std::optional<Sweep> sweep = MakeSweep(ray, radius, length);
  if (!sweep) return;
  const auto meet = [&](const Body& body) {
    const std::optional<Contact> contact =
        std::visit([&](const auto& solid) { return Meet(*sweep, solid); }, *body.solid);
    if (!contact) return;
    const auto* surface = std::get_if<Surface>(&*body.solid);
    take(Hit{.point = Vector3(contact->point),
             .normal = Vector3(contact->normal),
             .distance = static_cast<float>(contact->distance),
             .face = contact->face,
             .texturePoint = surface ? surface->GetTexturePoint(*contact) : Vector2(),
             .collider = body.collider});
  };
  CastWorld::Instance().VisitBetween(*sweep, layers, std::ref(meet));
}

bool IsBefore(const Hit& one, const Hit& other) {
  const auto rank = [](const Hit& hit) { return std::tuple(hit.distance, hit.collider->GetInstanceId()); };
  return rank(one) < rank(other);
}

std::optional<Hit> FindFirst(const Ray& ray, float radius, float length, LayerMask layers) {
  std::optional<Hit> first;
  Cast(ray, radius, length, layers, [&](const Hit& hit) {
    // Hits at 0, 3 and 2 metres give the one at 2: the first is passed over, the second is taken,
    // and the third comes before it.
    if (hit.distance > 0 && (!first || IsBefore(hit, *first))) first = hit;
  });
  return first;
}
}  // namespace

std::optional<Hit> Physics::CastRay(const Ray& ray, float length, LayerMask layers) {
  return FindFirst(ray, 0, length, layers);
}

std::optional<Hit> Physics::CastSphere(const Ray& ray, float radius, float length, LayerMask layers) {
  return FindFirst(ray, radius, length, layers);
}

void Physics::CastRayThrough(std::vector<Hit>& hits, const Ray& ray, float length, LayerMask layers) {
  CastSphereThrough(hits, ray, 0, length, layers);
  // A distance of 0 means that the collider holds the origin. Erasing keeps the order of the rest.
  std::erase_if(hits, [](const Hit& hit) { return hit.distance == 0; });
}

void Physics::CastSphereThrough(std::vector<Hit>& hits, const Ray& ray, float radius, float length,
                                LayerMask layers) {
  hits.clear();
  Cast(ray, radius, length, layers, [&](const Hit& hit) { hits.push_back(hit); });
  std::ranges::sort(hits, IsBefore);
}

void Physics::FindInSphere(std::vector<Ref<Collider>>& found, Vector3 center, float radius,
                           LayerMask layers) {
  // Cleared before the input is tested, so a radius or center that is refused leaves an empty
  // list.
  found.clear();
  const Vector3d middle(center);
  if (!(radius >= 0) || !std::isfinite(radius) || !IsFinite(middle)) return;
  const auto touch = [&](const Body& body) {
    if (std::visit([&](const auto& solid) { return solid.FindTouched(middle, radius).has_value(); },
                   *body.solid))
      found.push_back(body.collider);
  };
  CastWorld::Instance().VisitAround(middle, radius, layers, std::ref(touch));
  std::ranges::sort(found, {}, [](const Ref<Collider>& one) { return one->GetInstanceId(); });
}

int64_t Physics::CountCasts() { return CastWorld::Instance().casts; }
}  // namespace platform
