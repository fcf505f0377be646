#pragma once

#include <array>
#include <cstdint>

#include "platform/math/vector.h"

class ACTActor;

// What the uploads of positions have in common.
namespace position_upload {
using platform::Vector3;

// As the servers read them: places in hundredths of a metre, and angles in units of 2 degrees, to whose
// fraction `rounding` is added before it is cut off.
std::array<int32_t, 3> ToPlace(Vector3 position);
std::array<uint8_t, 3> ToAngles(const ACTActor& model, float rounding = 0);

// Tells whether a model is so far from where the server knows it that it must hear of that, and then takes it
// that it does. Heights don't count.
class Watch {
 public:
  bool HasMoved(Vector3 position);

 private:
  Vector3 known;
};

// Counts frames: the first is due, and then each that lies a whole period behind the last one.
class FrameCount {
 public:
  bool IsDue(int32_t period);

 private:
  int32_t left = 0;
};
}  // namespace position_upload
