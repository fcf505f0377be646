#include "platform/animation/legacy_animation.h"

#include "platform/core/clock.h"
#include "platform/scene/frame.h"

namespace platform {
void LegacyAnimation::Play(Ref<AnimationClip> clip) {
  playing = clip;
  player = ClipPlayer();
  if (clip) skeleton.Learn(GetOwner(), *clip);
}

void LegacyAnimation::OnEnabled() {
  Frame::At(FrameStep::Animation).Add<&LegacyAnimation::Advance>(this);
  Play();
}

void LegacyAnimation::OnDisabled() {
  Frame::At(FrameStep::Animation).Remove<&LegacyAnimation::Advance>(this);
}

void LegacyAnimation::FinishCopy(const Component& source) {
  Skeleton::Undo(static_cast<const LegacyAnimation&>(source).skeleton, GetOwner());
}

void LegacyAnimation::Advance() {
  if (!playing) return;
  player.Advance(Clock::Delta() / playing->length);
  PoseReader reader(player, playing);
  for (Skeleton::Bone& bone : skeleton.GetBones()) bone.pose = reader.Read(bone.name, {});
  skeleton.Write();
  player.TakeEvents(*playing, passed);
  SendEvents(passed, GetOwner());
}
}  // namespace platform
