#pragma once

#include <cstdint>
#include <vector>

#include "platform/animation/skeleton.h"
#include "platform/scene/component.h"

namespace platform {
// Plays a single clip, without a controller and in game time. It begins whenever it is enabled.
class LegacyAnimation final : public Component {
 public:
  // The default clip, from its start. While it is disabled, it waits.
  void Play();
  bool IsPlaying() const { return playing && (playing->loops || player.GetTime() < 1); }

  std::vector<Ref<AnimationClip>> clips;
  Ref<AnimationClip> defaultClip;
  int32_t cullingType = 0;  // stored only

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void FinishCopy(const Component& source) override;
  void Advance();

  Ref<AnimationClip> playing;
  ClipPlayer player;
  Skeleton skeleton;
  std::vector<const ClipEvent*> passed;  // kept for its memory
};
}  // namespace platform
