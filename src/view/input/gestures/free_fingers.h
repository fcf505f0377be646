#pragma once

#include <array>
#include <cstdint>
#include <set>

#include "platform/core/singleton.h"
#include "platform/input/touches.h"

// Knows the fingers that may turn and zoom the view: not the one on the stick, and none that came down over
// the interface, as on a list that it scrolls.
class FreeFingers final : public platform::Object {
 public:
  static FreeFingers& Instance() { return platform::Singleton<FreeFingers>(); }
  FreeFingers();

  // The first two, in the order in which they came; null where there are fewer.
  std::array<const platform::Touch*, 2> FindTwo() const;

 private:
  void NoteNew();
  bool IsFree(const platform::Touch& touch) const;

  std::set<int32_t> onUi;  // who came down there last time
};
