#include "platform/animation/legacy_animation.h"

#include "platform/core/clock.h"
#include "platform/scene/frame.h"

namespace platform {
void LegacyAnimation::Play() {
  playing = defaultClip;
  player = ClipPlayer();
  if (const AnimationClip* const clip = playing.Get()) skeleton.Learn(GetOwner(), {&clip, 1});
}

void LegacyAnimation::OnEnabled() {
  Frame::At(FrameStep::Animation).Add<&LegacyAnimation::Advance>(this);
  Play();
}

void LegacyAnimation::OnDisabled() {
  Frame::At(FrameStep::Animation).Remove<&LegacyAnimation::Advance>(this);
}

void LegacyAnimation::FinishCopy(const Component& source) {
  skeleton.Copy(static_cast<const LegacyAnimation&>(source).skeleton, source.GetOwner(), GetOwner());
}

void LegacyAnimation::Advance() {
  if (!IsRunning() || !playing) return;
  player.Advance(playing.Get(), Clock::Delta(), passed);
  PoseReader reader(playing.Get(), player);
  skeleton.Write([&](int32_t bone, BonePose& pose) { reader.Read(bone, pose); });
  SendEvents(passed, *this);
}
}  // namespace platform
