#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/animation_clip.h"
#include "platform/animation/animator_states.h"

namespace platform {
// A controller as descriptions write it. Its clips end with it.
struct AnimatorControllerDescription {
  std::string name;
  std::vector<AnimationClipDescription> clips;
  OrderedMap<std::string, ParameterKind> parameters = {};
  std::vector<AnimatorLayerDescription> layers = {};  // without any, it has a state for each clip
};

// What an animator plays: states with their clips, which follow each other as its parameters tell.
class AnimatorController : public Asset {
 public:
  static Ref<AnimatorController> FromDescription(const AnimatorControllerDescription& description);

  // The one that it plays under this name; null if it plays none.
  Ref<AnimationClip> GetClip(std::string_view clip) const;
  Ref<AnimationClip> GetClip(size_t index) const { return clips[index]; }
  // Under which it plays clips, in the order of the description.
  const std::vector<std::string>& GetClipNames() const { return clipNames; }

  // Shared by all that override the same controller. Null without one.
  const std::shared_ptr<const AnimatorStates> states;

 protected:
  AnimatorController(std::string_view name, std::vector<std::string> clipNames,
                     std::shared_ptr<const AnimatorStates> states)
      : Asset(name),
        states(std::move(states)),
        clipNames(std::move(clipNames)),
        clips(this->clipNames.size()) {}

  const std::vector<std::string> clipNames;
  std::vector<Ref<AnimationClip>> clips;  // one for each name, which may be null

 private:
  OwnedAssets madeAssets;
};
}  // namespace platform
