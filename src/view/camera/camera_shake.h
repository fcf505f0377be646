#pragma once

#include <cstdint>
#include <vector>

#include "config/codec/rows.h"
#include "platform/scene/transform.h"

// A request to shake the camera.
struct ShakeRequest {
  int32_t priority = 0;
  int32_t key = 0;       // the row of the table camera_anim
  float seconds = 0;     // how long it was to play
  float playedPart = 1;  // of a shake that was interrupted: how much of it has played
  double endTime = 0;    // real time
};

// Shakes the camera by a row of the table camera_anim, over what the motion has done in the same frame. It
// goes by real time.
class CameraShake {
 public:
  // In place of the shake that plays. `count` is how many steps it may take; below 0 there is no limit.
  void Begin(const GameData::camera_anim& row, float seconds, int32_t count);
  // Moves the camera to the other side, less far each time.
  void Step(platform::Transform& camera);
  void End() { id = 0; }

  bool IsPlaying() const { return id != 0; }
  int32_t GetId() const { return id; }  // 0 while none plays

  // The requests, whether they play or not, from the lowest priority on. Nobody decides by them. A shake that
  // was interrupted stands there for as long as it had played, under the priority of its successor.
  const std::vector<ShakeRequest>& GetRecords() const { return records; }
  void Record(int32_t priority, int32_t key, float seconds, float playedPart = 1);
  bool IsCanShake(int32_t key) const;  // whether a request of that row has not yet ended
  void ForgetRecords() { records.clear(); }

 private:
  platform::Vector3 swing;  // metres, along the camera's own axes
  platform::Vector3 odds;   // the part of it that is left in the next frame
  platform::Vector3 speed;  // the last step
  int32_t id = 0;
  int32_t stepsLeft = 0;
  double startTime = 0;
  float duration = 0;
  std::vector<ShakeRequest> records;
};
