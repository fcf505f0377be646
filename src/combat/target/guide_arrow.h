#pragma once

#include "platform/scene/scene_object.h"

class ACTActor;

// An arrow over the head of whom the player fights. One sees it a few frames after this object was made,
// until that ends.
class GuideArrow final : public platform::Object {
 public:
  GuideArrow();
  ~GuideArrow() override;

  // Null takes the arrow out of sight.
  void PointAt(platform::Ref<ACTActor> model);

 private:
  void Take(platform::SceneObject& object);

  platform::Ref<platform::SceneObject> arrow;
};
