#pragma once

#include "platform/render/camera.h"

// Names the camera of its object as that which shows the UI, and flips whether it sees the layer of hidden
// characters. The layout has that layer on, so that they are left out.
class XUICamera final : public platform::Component {
 public:
  // Null while there is none.
  static platform::Ref<platform::Camera> Camera();

 private:
  void OnCreated() override;
};
