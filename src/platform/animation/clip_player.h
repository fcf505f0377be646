#pragma once

#include <vector>

#include "platform/animation/animation_clip.h"
#include "platform/scene/scene_object.h"

namespace platform {
// How a bone stands against its own place.
struct BonePose {
  Quaternion turn;
  Vector3 move;
};

// How far a clip has played. Its time counts in lengths of the clip, so it goes on when another takes its
// place.
class ClipPlayer {
 public:
  // Events at the very start are still to come.
  explicit ClipPlayer(double from = 0);

  double GetTime() const { return time; }
  void Advance(double lengths) { time += lengths; }

  // Adds the events that it has passed since the last call: each at most once, however long that was.
  void TakeEvents(const AnimationClip& clip, std::vector<const ClipEvent*>& passed);

  // What the clip makes of a bone now.
  BonePose Read(const AnimationClip& clip, const AnimationClip::Track& track) const;

 private:
  double time;
  double toldUntil;
};

// Gives what a clip makes of one bone after the other, in the order of their names.
class PoseReader {
 public:
  // The clip may be null, and knows no bone then.
  PoseReader(const ClipPlayer& player, Ref<AnimationClip> clip) : player(player), clip(clip.Get()) {}

  // `below` for a bone that the clip doesn't know.
  BonePose Read(int32_t bone, const BonePose& below);

 private:
  const ClipPlayer& player;
  const AnimationClip* const clip;
  size_t track = 0;
};

// Calls them on the object, whoever hears them there, and empties the list.
void SendEvents(std::vector<const ClipEvent*>& passed, SceneObject& object);
}  // namespace platform
