#pragma once

#include <array>
#include <cstdint>

#include "platform/core/object.h"
#include "platform/math/vector.h"

class ACTActor;
class EntityCreature;

// What the managers share that tell the servers of positions.
namespace world {
// Servers and scripts count the angles of a model in units of so many degrees.
inline constexpr float DegreesPerUnit = 2;

// The model whose place the servers can hear of now, if there is one. Places that wait for the line, or for
// the answer to a relogin, would push out the calls that wait there, too.
platform::Ref<ACTActor> ModelToTellOf(const platform::Ref<EntityCreature>& creature);

// Gives the servers' form of a position: hundredths of a metre.
std::array<int32_t, 3> PlaceForServer(platform::Vector3 position);
// Gives the servers' form of the model's angles. `rounding` is added before the fraction is cut off.
std::array<uint8_t, 3> AnglesForServer(const ACTActor& model, float rounding = 0);

// Knows where the server thinks that a model is.
class MoveWatch {
 public:
  // True if the model has gone far enough for the server to hear of it. The caller must tell it then. Heights
  // don't count.
  bool HasMoved(platform::Vector3 position);

 private:
  platform::Vector3 known;
};

// Counts frames: the first is due, and then each that comes a whole period after the last one.
class FrameCount {
 public:
  bool IsDue(int32_t period);

 private:
  int32_t left = 0;
};
}  // namespace world
