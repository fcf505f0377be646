#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/animation_clip.h"

namespace platform {
// A controller as descriptions write it. Its clips end with it.
struct AnimatorControllerDescription {
  std::string name;
  std::vector<AnimationClipDescription> clips;
};

// What an animator plays. So far it only knows its clips.
class AnimatorController : public Asset {
 public:
  static Ref<AnimatorController> FromDescription(const AnimatorControllerDescription& description);

  // The one that it plays under this name; null if it plays none.
  virtual Ref<AnimationClip> GetClip(std::string_view clip) const;
  // Under which it plays clips, in the order of the description.
  virtual std::vector<std::string> GetClipNames() const;

 protected:
  explicit AnimatorController(std::string_view name) : Asset(name) {}

 private:
  std::vector<Ref<AnimationClip>> clips;
  OwnedAssets madeAssets;
};
}  // namespace platform
