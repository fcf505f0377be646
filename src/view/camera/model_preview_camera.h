#pragma once

#include "act/actor/actor_guest.h"
#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"
#include "view/camera/preview_framing.h"

namespace view {
// The base of the cameras that go along with a creature, and show it before a plain colour, without the
// interface.
class ModelPreviewCamera : public platform::Component {
 public:
  static constexpr int kLateOrder = PreviewOrder;

  // Without a target the camera rests, and also once a model has gone back to its pool.
  void SetTarget(platform::Ref<platform::Transform> newTarget);

 protected:
  struct Framing {
    float targetDistance = 15;
    float rotationX = 15, rotationY = 0;  // degrees, as in `LookFrom`
    // Where the middle of the view lies beside the target's position, in the world.
    float height = 1, right = 0;
  };
  // Turns the target to that yaw. The picture begins at `rectX`, a fraction of the screen.
  void Frame(const Framing& newFraming, float yaw, float rectX);

 private:
  // Where the camera stands before it is turned, as a direction from the target.
  virtual platform::Vector3 GetSide(const platform::Transform& model) const = 0;

  void OnCreated() override;
  void OnLateFrame() override;

  platform::Ref<ActorGuest> target;
  Framing framing;
};
}  // namespace view
