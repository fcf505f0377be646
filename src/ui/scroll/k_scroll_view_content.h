#pragma once

#include "platform/scene/scene_object.h"

// Sits on the content of a scroll view. While all of that fits into the mask, it lies at its begin, unmasked
// and without arrows, and can't be moved.
class KScrollViewContent final : public platform::Component {
 public:
  platform::Ref<platform::SceneObject> maskGo;   // with the mask and the scroll rect. Null switches this off
  platform::Ref<platform::SceneObject> arrowGo;  // may be null

 protected:
  void OnResized() override;
};
