#pragma once

#include <cstdint>
#include <vector>

#include "platform/animation/animation_clip.h"
#include "platform/core/not_built.h"
#include "platform/scene/component.h"

namespace platform {
// Plays single clips, without a controller. So far it only keeps them.
class LegacyAnimation final : public Component {
 public:
  void Play() { NotBuilt::Log("LegacyAnimation.Play"); }
  bool IsPlaying() const { return false; }

  std::vector<Ref<AnimationClip>> clips;
  Ref<AnimationClip> defaultClip;
  int32_t cullingType = 0;  // stored only
};
}  // namespace platform
