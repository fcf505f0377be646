#include "platform/animation/animation_clip.h"

#include <map>

#include "platform/animation/name_hash.h"
#include "platform/types/conversion.h"

namespace platform {
namespace {
Vector3 ToMove(const Value& key) {
  if (const std::optional<Vector3> numbers = FromValue<Vector3>(key)) return *numbers;
  throw Error("one of them is no list of three numbers");
}

Quaternion ToTurn(const Value& key) {
  const std::optional<float> pitch = key.To<float>();
  return Quaternion::FromEuler(pitch ? Vector3{*pitch, 0, 0} : ToMove(key));
}

template <class Key>
std::vector<Key> ReadKeys(std::string_view bone, const Value& keys, Key (*read)(const Value&)) try {
  std::vector<Key> all;
  for (const Value& key : keys.As<List>()) all.push_back(read(key));
  if (all.empty()) throw Error("there are none");
  return all;
} catch (const Error& error) {
  throw Error("\"{}\" has keys that don't fit: {}", bone, error.what());
}

std::vector<AnimationClip::Track> ReadTracks(const AnimationClipDescription& clip) {
  std::map<int32_t, AnimationClip::Track> tracks;
  const auto trackOf = [&](std::string_view bone) -> AnimationClip::Track& {
    const int32_t number = HashOfName(bone);
    return tracks.try_emplace(number, AnimationClip::Track{number, {}, {}}).first->second;
  };
  for (const auto& [bone, keys] : clip.turn) trackOf(bone).turns = ReadKeys(bone, keys, ToTurn);
  for (const auto& [bone, keys] : clip.move) trackOf(bone).moves = ReadKeys(bone, keys, ToMove);

  std::vector<AnimationClip::Track> sorted;
  for (auto& [number, track] : tracks) sorted.push_back(std::move(track));
  return sorted;
}
}  // namespace

AnimationClip::AnimationClip(const AnimationClipDescription& description)
    : Asset(description.name),
      length(description.length),
      loops(description.loops),
      tracks(ReadTracks(description)),
      events(description.events) {
  if (!(length > 0)) throw Error("the clip {} has no length", name);
  for (const ClipEvent& event : events) {
    // The end of a loop is the beginning of the next.
    const bool isInside = event.time >= 0 && (loops ? event.time < length : event.time <= length);
    if (!isInside) throw Error("\"{}\" is an event outside the clip {}", event.function, name);
  }
}
}  // namespace platform
