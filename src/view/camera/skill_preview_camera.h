#pragma once

#include <string>

#include "act/actor/actor_guest.h"
#include "foundation/text/a10001.h"
#include "platform/render/camera.h"
#include "view/camera/preview_framing.h"

// Shows a creature that tries its skills, before a plain colour and without the interface. The camera goes
// along, and always stands on the same side.
class SkillPreviewCamera final : public platform::Component {
 public:
  static constexpr int kLateOrder = view::PreviewOrder;

  const std::string UI = a10001::GetString(20085);  // the layer that it does not see

  // Without a target the camera rests, and also once a model has gone back to its pool.
  void SetTarget(platform::Ref<platform::Transform> newTarget);
  // Turns the target to that yaw. The picture begins at `rectX`, a fraction of the screen.
  void SetArgs(float distance, float rotationX, float rotationY, float rectX, float height = 1);

 private:
  void OnCreated() override;
  void OnLateFrame() override;

  platform::Ref<ActorGuest> target;
  float targetDistance = 15;
  float rotationX = 15;
  float height = 1;
};
