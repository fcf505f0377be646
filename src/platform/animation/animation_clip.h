#pragma once

#include <string>

#include "platform/render/asset.h"

namespace platform {
// A clip as descriptions write it: {"name": "walk", "length": 0.9, "loops": true}.
struct AnimationClipDescription {
  std::string name;
  float length = 1;  // seconds
  bool loops = false;
};

class AnimationClip final : public Asset {
 public:
  static Ref<AnimationClip> FromDescription(const AnimationClipDescription& description) {
    return Store(std::unique_ptr<AnimationClip>(new AnimationClip(description)));
  }

  const float length;  // seconds
  const bool loops;

 private:
  explicit AnimationClip(const AnimationClipDescription& description)
      : Asset(description.name), length(description.length), loops(description.loops) {}
};
}  // namespace platform
