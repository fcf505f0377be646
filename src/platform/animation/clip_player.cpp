#include "platform/animation/clip_player.h"

#include <algorithm>
#include <cmath>

namespace platform {
namespace {
// `time` in lengths of the clip.
template <class Key> Key KeyAt(const std::vector<Key>& keys, double time, bool loops) {
  if (keys.size() < 2) return keys.empty() ? Key() : keys.front();
  const double share = loops ? time - std::floor(time) : std::min(time, 1.0);
  const double place = share * static_cast<double>(loops ? keys.size() : keys.size() - 1);
  const size_t key = std::min(static_cast<size_t>(place), keys.size() - 1);
  const size_t next = key + 1 < keys.size() ? key + 1 : loops ? 0 : key;
  const auto way = static_cast<float>(place - static_cast<double>(key));
  return Lerp(keys[key], keys[next], way * way * (3 - 2 * way));
}
}  // namespace

ClipPlayer::ClipPlayer(double from) : time(from), toldUntil(from - 1e-9) {}

void ClipPlayer::TakeEvents(const AnimationClip& clip, std::vector<const ClipEvent*>& passed) {
  for (const ClipEvent& event : clip.events) {
    const double moment = event.time / clip.length;
    // In how many loops it has come, or whether it has.
    const auto countUntil = [&](double end) { return clip.loops ? std::floor(end - moment) : end >= moment; };
    if (countUntil(time) > countUntil(toldUntil)) passed.push_back(&event);
  }
  toldUntil = time;
}

BonePose ClipPlayer::Read(const AnimationClip& clip, const AnimationClip::Track& track) const {
  return {KeyAt(track.turns, time, clip.loops), KeyAt(track.moves, time, clip.loops)};
}

BonePose PoseReader::Read(int32_t bone, const BonePose& below) {
  if (!clip) return below;
  while (track < clip->tracks.size() && clip->tracks[track].bone < bone) ++track;
  const bool isKnown = track < clip->tracks.size() && clip->tracks[track].bone == bone;
  return isKnown ? player.Read(*clip, clip->tracks[track]) : below;
}

void SendEvents(std::vector<const ClipEvent*>& passed, SceneObject& object) {
  for (const ClipEvent* event : passed) {
    if (object.IsAlive()) object.TryCall(event->function, {&event->value, 1});
  }
  passed.clear();
}
}  // namespace platform
