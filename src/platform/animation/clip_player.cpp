#include "platform/animation/clip_player.h"

#include <algorithm>
#include <cmath>

namespace platform {
namespace {
Vector3 Blend(Vector3 from, Vector3 to, float way) { return Lerp(from, to, way); }

// `Lerp` for keys, which have length 1 already. Most of a frame's work is here.
Quaternion Blend(Quaternion from, Quaternion to, float way) {
  const bool isNear = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w >= 0;
  const float a = 1 - way, b = isNear ? way : -way;
  return Unit({a * from.x + b * to.x, a * from.y + b * to.y, a * from.z + b * to.z, a * from.w + b * to.w});
}
}  // namespace

ClipPlayer::ClipPlayer(double from) : time(std::max(0.0, from)), toldUntil(time - 1e-9) {}

void ClipPlayer::Advance(const AnimationClip* clip, double seconds, std::vector<const ClipEvent*>& passed) {
  time += seconds / (clip ? clip->length : 1);
  for (const ClipEvent& event : clip ? std::span(clip->events) : std::span<const ClipEvent>()) {
    const double moment = event.time / clip->length;
    // In how many loops it has come, or whether it has.
    const auto countUntil = [&](double end) {
      return clip->loops ? std::floor(end - moment) : end >= moment;
    };
    const bool isNew = countUntil(time) > countUntil(toldUntil);
    if (isNew && std::ranges::find(passed, &event) == passed.end()) passed.push_back(&event);
  }
  toldUntil = time;
}

PoseReader::PoseReader(const AnimationClip* clip, const ClipPlayer& player) {
  if (!clip) return;
  tracks = clip->tracks;
  loops = clip->loops;
  const double time = player.GetTime();
  share = Clamp01(static_cast<float>(loops ? time - std::floor(time) : time));
}

void PoseReader::Read(int32_t bone, BonePose& pose) {
  while (!tracks.empty() && tracks.front().bone < bone) tracks = tracks.subspan(1);
  if (tracks.empty() || tracks.front().bone != bone) return;
  const auto& [name, turns, moves] = tracks.front();
  if (!turns.empty()) pose.turn = ReadKeys(turns);
  if (!moves.empty()) pose.move = ReadKeys(moves);
}

template <class Key> Key PoseReader::ReadKeys(const std::vector<Key>& keys) const {
  const int last = static_cast<int>(keys.size()) - 1;
  const float place = share * static_cast<float>(loops ? last + 1 : last);
  const int key = std::min(static_cast<int>(place), last);
  const int next = key < last ? key + 1 : loops ? 0 : last;
  const float way = place - static_cast<float>(key);
  return Blend(keys[key], keys[next], way * way * (3 - 2 * way));
}

void SendEvents(std::vector<const ClipEvent*>& passed, const Component& player) {
  for (const ClipEvent* event : passed) {
    if (player.IsRunning()) player.GetOwner().TryCall(event->function, {&event->value, 1});
  }
  passed.clear();
}
}  // namespace platform
