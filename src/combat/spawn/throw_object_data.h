#pragma once

#include <cstdint>
#include <vector>

#include "platform/data/ordered_map.h"

// A row of the table of thrown objects. Times are in milliseconds. The effects are slots of the skills that
// the object learns, and not their ids.
struct ThrowObjectData {
  // Raises for an id that the table lacks, and for a malformed cell.
  explicit ThrowObjectData(int32_t throwObjectID);

  int32_t id = 0;
  int32_t speed = 0;  // centimetres a second
  int32_t modelId = 0;
  int32_t totalTime = 0;                              // of the flight
  platform::OrderedMap<int32_t, int32_t> timeEffect;  // by its time since the start
  int32_t touchEffect = 0;                            // at the end, whatever that was
  int32_t touchCondition = 0, delType = 0;            // nobody asks for these
  std::vector<int32_t> spells;
  int32_t delay_time = 0;  // from the end of the flight until the object is gone
};
