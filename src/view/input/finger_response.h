#pragma once

#include <cstdint>

#include "view/input/world_response.h"

// What fingers do to the world. The finger that holds the stick is left alone. Another taps and swipes while
// no third one is there; where the camera is free, it also turns the view, and any two zoom.
class FingerResponse final : public WorldResponse {
 private:
  void OnCreated() override;
  void OnFrame() override;

  void Pinch();
  void NoteUi();
  void Follow();
  void End(Vector2 position);

  bool isTouchingUi = false;  // until all fingers that are free have left
  float lastSpread = 0;       // pixels between two fingers, when they last moved
  int32_t lastStickFinger = -1;
};
