#pragma once

#include <optional>

#include "platform/core/hook.h"
#include "platform/math/vector.h"
#include "platform/scene/transform.h"

// Geometry in the plane, mostly that of the screen.
class GeometryUtil {
 public:
  using Vector2 = platform::Vector2;
  using Vector3 = platform::Vector3;

  // Of the game's camera. Null, or unset, while there is none.
  static inline platform::Hook<platform::Ref<platform::Transform>()> GetCameraTransform{
      "GeometryUtil.GetCameraTransform", platform::WhenUnset::StaySilent};

  // From 0 to pi; 0 if either is zero.
  static float CalculateRadianBetweenTwoVector(Vector2 first, Vector2 second);
  // Degrees clockwise from the y axis, 0 to 360. z does not count.
  static float CalculateRotation(Vector3 direction);

  // The cross product of b - a and d - c.
  static float Det(Vector2 a, Vector2 b, Vector2 c, Vector2 d);
  // The cross product of a - c and b - c: above 0 if the way from a over b to c turns left.
  static float Cross(Vector2 a, Vector2 b, Vector2 c) { return Det(c, a, c, b); }

  // Of the segments a-b and c-d. Touching counts, and segments that overlap meet in an end that lies on both.
  static bool IsIntersect(Vector2 a, Vector2 b, Vector2 c, Vector2 d);
  static std::optional<Vector2> TryGetIntersection(Vector2 a, Vector2 b, Vector2 c, Vector2 d);
  static bool IsPointOnSegment(Vector2 start, Vector2 end, Vector2 point);

  // The last two are a size, not edges. Only the left and the lower edge count as inside.
  static bool CheckPositionIsInRect(Vector2 position, float left, float bottom, float width, float height);

  // Which way a place in the world lies from the middle of the screen, with length 1. Zero on the camera's
  // axis, and without a camera.
  static Vector2 GetTargetVector(Vector3 position);
};
