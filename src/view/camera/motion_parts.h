#pragma once

#include "platform/scene/layers.h"
#include "view/camera/camera_data.h"

// What motions of the camera are made of.
namespace view {
using platform::Transform, platform::Vector3;

// Goes to a value at an even pace.
template <class T> class EvenEasing {
 public:
  void Start(T from, T to, float seconds) { speed = seconds > 0 ? (to - from) / seconds : T{}; }
  // `elapsed` is the time since the start. False once the value has arrived.
  bool Step(T& value, T to, float seconds, float elapsed, float deltaTime) const {
    const bool isOnTheWay = elapsed < seconds && value != to;
    value = isOnTheWay ? value + speed * deltaTime : to;
    return isOnTheWay;
  }

 private:
  T speed{};
};

// Turns to the angles of the record in the time that stands there: speeds up, runs on and slows down. The
// angles are not wrapped.
class AngleEasing {
 public:
  // No more than half of the time can go into speeding up. From then on the record says so, too.
  void Start(Vector3 from, CameraData& data);
  bool Step(Vector3& angles, const CameraData& data, float elapsed, float deltaTime) const;

 private:
  Vector3 start;
  Vector3 speed;         // degrees per second, while it runs on
  Vector3 acceleration;  // degrees per second squared
  float accelerateDuration = 0;
};

// How an angle goes from 350 to -10: all the way round, or not at all.
enum class Way { AsWritten, Shorter };

// Brings angles and distance to those of the record.
class OrbitEasing {
 public:
  // False if the angles or the distance are due at once.
  bool Start(const Transform& camera, CameraData& data, Way way = Way::AsWritten);
  void Step(const CameraData& data, float deltaTime);
  void Stop() { isTurning = isMoving = false; }
  bool IsOnTheWay() const { return isTurning || isMoving; }

  Vector3 rotation;
  float distance = 0;

 private:
  AngleEasing turn;
  EvenEasing<float> move;
  float elapsed = 0;
  bool isTurning = false;
  bool isMoving = false;
};

// Lets the focus point trail the target.
class FocusFollow {
 public:
  FocusFollow();
  void Step(CameraData& data, float deltaTime) const;

 private:
  float adjustTime;  // seconds
  float minSpeed;    // metres per second
  float offset;      // metres; from farther away the point jumps
};

// Puts the camera behind a point, as seen under these angles, and lets it look there.
void PlaceOnOrbit(Transform& camera, Vector3 pivot, Vector3 angles, float distance);

// The distance at which a camera that looks up sinks no deeper than `maxDive` below what it turns around.
float LimitDive(float distance, float pitch, float maxDive);

// Puts the camera before the first wall between it and the focus point, but no nearer than `least` to that.
void PullBeforeWall(Transform& camera, Vector3 focusPoint, float least = 0);
}  // namespace view
