#pragma once

#include "platform/core/error.h"
#include "platform/render/asset.h"

namespace platform {
// A sound as descriptions write it: {"length": 0.2}.
struct AudioClipDescription {
  float length = 0;  // seconds
};

class AudioClip final : public Asset {
 public:
  // Raises without a length.
  static Ref<AudioClip> FromDescription(const AudioClipDescription& description) {
    if (!(description.length > 0)) throw Error("a sound needs a length");
    return Store(std::unique_ptr<AudioClip>(new AudioClip(description)));
  }

  const float length;  // seconds

 private:
  explicit AudioClip(const AudioClipDescription& description) : Asset(""), length(description.length) {}
};
}  // namespace platform
