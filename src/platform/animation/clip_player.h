#pragma once

#include <span>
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
  // Moves on in the clip. Without one, a length is a second. Adds the events that are passed, each at most
  // once however long the time, and none that is there already: two players may play the same clip.
  void Advance(const AnimationClip* clip, double seconds, std::vector<const ClipEvent*>& passed);

 private:
  double time;
  double toldUntil;
};

// Gives what a clip makes of one bone after the other, in the order of their names.
class PoseReader {
 public:
  PoseReader() = default;  // knows no bone
  PoseReader(const AnimationClip* clip, const ClipPlayer& player);

  // Changes the pose of a bone. What the clip leaves alone stays as it is.
  void Read(int32_t bone, BonePose& pose);

 private:
  template <class Key> Key ReadKeys(const std::vector<Key>& keys) const;

  std::span<const AnimationClip::Track> tracks;  // tracks that are still to come
  float share = 0;                               // of the clip that has played
  bool loops = false;
};

// Calls them on the player's object, whoever hears them there, and empties the list. A handler may stop or
// destroy the player: then it hears no more of them.
void SendEvents(std::vector<const ClipEvent*>& passed, const Component& player);
}  // namespace platform
