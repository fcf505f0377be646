#pragma once

#include <cstdint>

#include "platform/picture/look.h"
#include "platform/render/camera.h"
#include "platform/render/projector.h"

// The shadow of whoever stands at its target. From where the light comes, a camera draws the characters into
// a texture, and a projector throws that on the ground.
class ProjectorShadow final : public platform::Component {
 public:
  // Half of the height of what the shadow covers, in metres.
  void SetOrthographicSize(float size);
  // The sides of the texture, in pixels; at 0 or less there is none.
  void SetShadowTexSize(int32_t size);
  // Whether the shadow spares all but the ground, or also falls on the things of the default layer.
  void IgnoreDefaultLayer(bool state);

  platform::Ref<platform::Transform> target;  // without one the shadow stays where it is

 private:
  void OnCreated() override;
  void OnLateFrame() override;  // after the characters have moved

  void AddProjector();
  void AddCamera();
  void Follow();

  platform::Ref<platform::Projector> projector;
  platform::Ref<platform::Camera> camera;
  int32_t shadowTexSize = 0;
};

namespace graphics {
// Green wherever something is, and the redder the nearer that is.
platform::Look SilhouetteLook(const platform::Draw& draw, const platform::Pass& pass);
// Dark where the texture of a projector shows something nearer than this, and nothing beyond its sides.
platform::Look ProjectedShadowLook(const platform::Draw& draw, const platform::Pass& pass);
}  // namespace graphics
