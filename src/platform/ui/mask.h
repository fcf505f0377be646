#pragma once

#include "platform/scene/component.h"
#include "platform/ui/pointer.h"

namespace platform {
// Of what lies on its object and below, only that shows and takes hits which is inside its rectangle.
class Mask final : public Component, public HitFilter {
 private:
  bool TakesHits(Vector2 pixel, Ref<Camera> camera) const override;
};
}  // namespace platform
