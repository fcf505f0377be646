#pragma once

#include "platform/render/asset.h"

namespace platform {
// A sound as descriptions write it: {"length": 0.2}.
struct AudioClipDescription {
  float length = 0;  // seconds
};

class AudioClip final : public Asset {
 public:
  static Ref<AudioClip> FromDescription(const AudioClipDescription& description) {
    return Store(std::unique_ptr<AudioClip>(new AudioClip(description)));
  }

  const float length;  // seconds

 private:
  explicit AudioClip(const AudioClipDescription& description) : Asset(""), length(description.length) {}
};
}  // namespace platform
