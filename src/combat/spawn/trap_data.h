#pragma once

#include <cstdint>
#include <vector>

#include "platform/data/ordered_map.h"

// A row of the table of traps. Times are in milliseconds, lengths in centimetres, chances in ten-thousandths.
struct TrapData {
  using Ids = std::vector<int32_t>;
  template <class T> using IntMap = platform::OrderedMap<int32_t, T>;

  enum Moment : int32_t { WhenSteppedInto = -1, WhenOver = -2 };
  enum Target : int32_t { OtherCamps = 1, OwnCamp, ItsCaster };
  enum DelType : int32_t { EndsWhenSteppedInto = 1 };  // but for `delayTime`

  // Raises for an id that the table lacks, and for a malformed cell.
  explicit TrapData(int32_t trapID);

  int32_t id = 0;
  int32_t modelId = 0;
  int32_t range = 0, height = 0;  // of the cylinder in which it catches

  int32_t startTime = 0;            // the trap isn't armed before
  int32_t duration = 0;             // from then on,
  int32_t delayTime = 0;            // and so much more
  int32_t delType = 0;              // a `DelType`, or 0
  int32_t delEntityDelayTime = 0;   // from the end until the trap is gone
  Ids spells;                       // that the trap learns
  IntMap<int32_t> triggerSelfDict;  // a skill by its time, or by a `Moment`
  IntMap<Ids> triggerTargetDict;    // by the time since somebody has stepped in: [skill, interval or 0]
  Ids targetTypeList;               // a `Target` each
  IntMap<Ids> addBuffDict;          // for whoever steps in: [chance, duration]
  IntMap<int32_t> delBuffDict;      // what whoever steps out loses: the chance
};
