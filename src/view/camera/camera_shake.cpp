#include "view/camera/camera_shake.h"

#include <algorithm>

#include "foundation/system/engine_prop_utils.h"
#include "platform/math/scalar.h"

using namespace platform;

namespace {
constexpr float LeastSwing = 0.001f;

// An axis that does not swing never ends a shake.
bool IsOver(float swing) { return swing != 0 && swing <= LeastSwing; }
}  // namespace

void CameraShake::Begin(const GameData::camera_anim& row, float seconds, int32_t count) {
  const double now = EnginePropUtils::Now();
  if (IsPlaying()) {
    std::erase_if(records, [this](const ShakeRequest& request) { return request.key == id; });
    const float played = now - startTime;
    Record(row.__priority, id, played, played / duration);
  }
  id = row.__id;
  startTime = now;
  duration = seconds;
  stepsLeft = count;
  swing = {row.__xSwing, row.__ySwing, row.__zSwing};
  odds = {row.__attenuateOddsX, row.__attenuateOddsY, row.__attenuateOddsZ};
  const auto [x, y, z] = std::array{row.__xDir, row.__yDir, row.__zDir};
  speed = Scale(swing, {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)});
}

void CameraShake::Step(Transform& camera) {
  if (EnginePropUtils::Now() - startTime > duration || stepsLeft == 0) return End();
  swing = Scale(swing, odds);
  if (IsOver(swing.x) || IsOver(swing.y) || IsOver(swing.z)) return End();

  const auto turnBack = [](float last, float size) { return static_cast<float>(-Sign3(last)) * size; };
  speed = Vector3::Parts::Map(turnBack, speed, swing);
  --stepsLeft;
  camera.Move(speed);
}

void CameraShake::Record(int32_t priority, int32_t key, float seconds, float playedPart) {
  const double now = EnginePropUtils::Now();
  std::erase_if(records, [now](const ShakeRequest& request) { return request.endTime <= now; });
  const auto place = std::ranges::upper_bound(records, priority, {}, &ShakeRequest::priority);
  records.insert(place, {priority, key, seconds, playedPart, now + seconds});
}

bool CameraShake::IsCanShake(int32_t key) const {
  const double now = EnginePropUtils::Now();
  return std::ranges::any_of(
      records, [&](const ShakeRequest& request) { return request.key == key && request.endTime > now; });
}
