/*
 * Checks clips and controllers by reading them into the platform's records, making the platform's
 * objects of those, and then looking up each bone among the names of objects that the caller has
 * gathered.
 */
#include "tools/content_builder/clips.h"

#include "platform/animation/animator_controller.h"
#include "tools/content_builder/members.h"

namespace builder {
namespace {
using namespace platform;

// Covers what is checked beyond making the clip: each event must name a function, and each bone
// that is turned or moved must be a known object.
void CheckNames(const AnimationClipDescription& clip, const std::set<std::string>& objects) {
  for (const ClipEvent& event : clip.events) {
    if (event.function.empty()) throw Error("an event has no function");
  }
  for (const Map* tracks : {&clip.turn, &clip.move}) {
    for (const auto& [bone, keys] : *tracks) {
      if (!objects.contains(bone)) throw Error("\"{}\" is nobody's bone", bone);
    }
  }
}
}  // namespace

void CheckClip(std::string_view path, const Map& clip, const std::set<std::string>& objects) {
  auto description = ReadRecord<AnimationClipDescription>(clip);
  // A clip with a file of its own goes by its path, whatever name its members give.
  description.name = path;
  AnimationClip::FromDescription(description);
  CheckNames(description, objects);
}

void CheckController(const Map& controller, const std::set<std::string>& objects) {
  const auto description = ReadRecord<AnimatorControllerDescription>(controller);
  AnimatorController::FromDescription(description);
  // Names must be unique within one controller only.
  std::set<std::string> names;
  for (const AnimationClipDescription& clip : description.clips) {
    if (!names.insert(clip.name).second) throw Error("\"{}\" is there twice", clip.name);
    CheckNames(clip, objects);
  }
}
}  // namespace builder
