#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "platform/math/ray.h"
#include "platform/math/vector.h"
#include "platform/physics/collider.h"
#include "platform/scene/layers.h"

namespace platform {
// Where something that is cast touches a collider.
struct Hit {
  Vector3 point;
  Vector3 normal;        // of length 1, towards where the cast comes from
  float distance = 0;    // from the origin to where the cast stops, in metres
  int32_t face = -1;     // the triangle of a mesh
  Vector2 texturePoint;  // on a mesh
  Ref<Collider> collider;
};

// Answers what stands where. Every query sees what was made, moved or resized before it, even in the same
// call. Triggers are hit like all others; of the layers only those in the mask.
class Physics {
 public:
  // The nearest hit. Colliders that hold the origin, or touch the sphere where it starts, are passed over.
  static std::optional<Hit> CastRay(const Ray& ray, float length,
                                    LayerMask layers = Layers::DefaultCastMask());
  static std::optional<Hit> CastSphere(const Ray& ray, float radius, float length,
                                       LayerMask layers = Layers::DefaultCastMask());

  // Replace what the list holds. All that lies on the way, by distance, then in the order of creation. The
  // sphere also finds what it touches where it starts, at distance 0.
  static void CastRayThrough(std::vector<Hit>& hits, const Ray& ray, float length,
                             LayerMask layers = Layers::DefaultCastMask());
  static void CastSphereThrough(std::vector<Hit>& hits, const Ray& ray, float radius, float length,
                                LayerMask layers = Layers::DefaultCastMask());
  // Replaces what the list holds by all colliders that the sphere touches, in the order of creation.
  static void FindInSphere(std::vector<Ref<Collider>>& found, Vector3 center, float radius,
                           LayerMask layers = Layers::DefaultCastMask());

  // How many of all these there were that could hit something.
  static int64_t CountCasts();
};
}  // namespace platform
