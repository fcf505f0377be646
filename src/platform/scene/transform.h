#pragma once

#include <optional>

#include "platform/math/matrix.h"
#include "platform/math/quaternion.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

namespace platform {
// Where something stands, how it is turned and how large it is.
struct Placement {
  Vector3 position;
  Quaternion rotation;
  Vector3 scale{1, 1, 1};
};

enum class Space { Own, World };

// The placement of a scene object. Every object has one for life. "Local" is seen from the parent; all else
// from the world.
class Transform final : public Component {
 public:
  Vector3 GetLocalPosition() const { return local.position; }
  Quaternion GetLocalRotation() const { return local.rotation; }
  Vector3 GetLocalScale() const { return local.scale; }
  void SetLocalPlacement(const Placement& placement);
  void SetLocalPosition(Vector3 position);
  void SetLocalRotation(Quaternion rotation);
  void SetLocalScale(Vector3 scale);

  // Under a turned parent with uneven scale an object is sheared, and its world scale only comes near that.
  const Placement& GetWorldPlacement() const { return GetWorld().placement; }
  Vector3 GetPosition() const { return GetWorldPlacement().position; }
  Quaternion GetRotation() const { return GetWorldPlacement().rotation; }
  Vector3 GetWorldScale() const { return GetWorldPlacement().scale; }
  void SetPosition(Vector3 position);
  void SetRotation(Quaternion rotation);

  // Degrees in [0, 360). Those last written come back exactly, wrapped, while their pitch is within 90
  // degrees of level and nothing else has turned the object.
  Vector3 GetLocalEulerAngles() const { return AnglesOf(local.rotation); }
  Vector3 GetEulerAngles() const { return AnglesOf(GetRotation()); }
  void SetLocalEulerAngles(Vector3 angles);
  void SetEulerAngles(Vector3 angles);

  // A zero direction changes nothing.
  Vector3 GetRight() const { return GetRotation() * Vector3::Right; }
  Vector3 GetUp() const { return GetRotation() * Vector3::Up; }
  Vector3 GetForward() const { return GetRotation() * Vector3::Forward; }
  void SetRight(Vector3 direction) { PointAxis(Vector3::Right, direction); }
  void SetUp(Vector3 direction) { PointAxis(Vector3::Up, direction); }
  void SetForward(Vector3 direction);
  void LookAt(Vector3 point) { SetForward(point - GetPosition()); }

  void Move(Vector3 distance, Space space = Space::Own);
  void Rotate(Vector3 angles, Space space = Space::Own);
  // About an axis of the world through `point`; it changes position and orientation.
  void RotateAround(Vector3 point, Vector3 axis, float degrees);

  Matrix GetLocalToWorld() const { return GetWorld().matrix; }
  // From the world to what an eye at this place sees. The transform's scale does not count.
  Matrix GetWorldToEye() const;
  // Points are moved, turned and scaled; directions only turned. Back along an axis of scale 0 gives 0.
  Vector3 PointToWorld(Vector3 point) const { return GetWorld().matrix.TransformPoint(point); }
  Vector3 PointToLocal(Vector3 point) const;
  Vector3 DirectionToWorld(Vector3 direction) const { return GetRotation() * direction; }
  Vector3 DirectionToLocal(Vector3 direction) const { return Inverse(GetRotation()) * direction; }

 private:
  friend class Graveyard;
  friend class SceneObject;

  struct World {
    Placement placement;
    Matrix matrix;
    bool isEven = true;  // this and all above it are scaled alike along every axis
  };
  struct WrittenAngles {
    Vector3 angles;
    Quaternion rotation;  // what they gave, in the space in which they were written
  };

  Transform() = default;

  const World& GetWorld() const {
    if (isStale) WorkOutWorld();
    return world;
  }
  void WorkOutWorld() const;
  void MarkStale();
  void TellMoved();
  const Transform* GetParent() const;

  void SetWorldPlacement(const Placement& placement);
  void CopyFrom(const Transform& source);
  void PointAxis(Vector3 axis, Vector3 direction);
  void Remember(Vector3 angles, Quaternion rotation);
  Vector3 AnglesOf(Quaternion rotation) const;

  // The cached matrix is out of date. Then so are those of all below.
  mutable bool isStale = true;
  bool isWatched = false;  // a component of the object hears of moves
  mutable World world;
  Placement local;
  std::optional<WrittenAngles> written;
};
}  // namespace platform
