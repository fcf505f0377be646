#include "tools/content_builder/clips.h"

#include "platform/animation/animator_controller.h"
#include "tools/content_builder/members.h"

namespace builder {
namespace {
using namespace platform;

void CheckBones(const AnimationClipDescription& clip, const std::set<std::string>& objects) {
  for (const Map* tracks : {&clip.turn, &clip.move}) {
    for (const auto& [bone, keys] : *tracks) {
      if (!objects.contains(bone)) throw Error("\"{}\" is nobody's bone", bone);
    }
  }
}
}  // namespace

void CheckClip(std::string_view path, const Map& clip, const std::set<std::string>& objects) {
  auto description = ReadRecord<AnimationClipDescription>(clip);
  description.name = path;
  AnimationClip::FromDescription(description);
  CheckBones(description, objects);
}

void CheckController(const Map& controller, const std::set<std::string>& objects) {
  const auto description = ReadRecord<AnimatorControllerDescription>(controller);
  AnimatorController::FromDescription(description);
  for (const AnimationClipDescription& clip : description.clips) CheckBones(clip, objects);
}
}  // namespace builder
