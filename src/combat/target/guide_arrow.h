#pragma once

#include "platform/scene/scene_object.h"

class ACTActor;

// Floats over the head of whom the player fights. It comes a few frames after this object, and goes with it.
class GuideArrow final : public platform::Object {
 public:
  GuideArrow();
  ~GuideArrow() override;

  // Without a model it is out of sight.
  void PointAt(platform::Ref<ACTActor> model);

 private:
  void Take(platform::SceneObject& object);

  platform::Ref<platform::SceneObject> arrow;
};
