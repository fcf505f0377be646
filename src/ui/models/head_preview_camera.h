#pragma once

#include "platform/core/not_built.h"
#include "platform/scene/component.h"
#include "platform/scene/transform.h"

// Shows the head of a creature. Not built yet.
class HeadPreviewCamera final : public platform::Component {
 public:
  void SetTarget(platform::Ref<platform::Transform> /*target*/) {
    throw platform::NotBuilt("HeadPreviewCamera.SetTarget");
  }
  void SetArgs(float /*distance*/, float /*rotationX*/, float /*rotationY*/, float /*rectX*/,
               float /*height*/, float /*right*/) {
    throw platform::NotBuilt("HeadPreviewCamera.SetArgs");
  }
};
