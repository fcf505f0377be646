#pragma once

#include <string>
#include <vector>

#include "platform/data/value.h"
#include "platform/math/quaternion.h"
#include "platform/render/asset.h"

namespace platform {
// A call that a clip makes on the object that plays it.
struct ClipEvent {
  float time = 0;  // seconds from its start
  std::string function;
  Value value;  // what the handler gets: a text or a whole number
};

// A clip as descriptions write it:
//
//   {"name": "walk", "length": 0.8, "loops": true,
//    "turn": {"leg_left": [-30, 30], "leg_right": [30, -30], "bone_spine": [[0, 6, 0], [0, -6, 0]]},
//    "move": {"bone_root": [[0, 0, 0], [0, 0.03, 0]]},
//    "events": [{"time": 0.2, "function": "OnFoot", "value": 0}]}
//
// The keys of a bone lie evenly in time, and it eases from one to the next. They are added to its own angles
// and place; a single angle is the pitch. A loop returns to its first key, any other clip ends with its last
// and keeps that pose.
struct AnimationClipDescription {
  std::string name;
  float length = 1;  // seconds
  bool loops = false;
  Map turn = {};
  Map move = {};
  std::vector<ClipEvent> events = {};
};

class AnimationClip final : public Asset {
 public:
  // What a clip does to one bone.
  struct Track {
    int32_t bone;  // the hash of its name
    std::vector<Quaternion> turns;
    std::vector<Vector3> moves;
  };

  // Raises for a length of 0, for keys that are no angles or places, and for an event outside the clip.
  static Ref<AnimationClip> FromDescription(const AnimationClipDescription& description) {
    return Store(std::unique_ptr<AnimationClip>(new AnimationClip(description)));
  }

  const float length;  // seconds
  const bool loops;
  const std::vector<Track> tracks;  // by their bones
  const std::vector<ClipEvent> events;

 private:
  explicit AnimationClip(const AnimationClipDescription& description);
};
}  // namespace platform
