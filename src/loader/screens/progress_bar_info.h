#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "platform/data/ordered_map.h"

// A set of backgrounds for the loading screen, each for a range of levels and of days since the server
// opened.
class ProgressBarInfo {
 public:
  // For the id of each picture "lowest level,highest level,first day,last day", all four included.
  using Ids = platform::OrderedMap<int32_t, std::string>;

  // The fixed set falls back on the pictures in the installed package; the other has only downloaded ones.
  explicit ProgressBarInfo(bool isFixed) : isFixed(isFixed) {}

  // An id without a picture, or without exactly four integers, is passed over in silence.
  void SetProgressIds(Ids newIds);
  // Looks again which pictures are there.
  void RefreshIds();
  // The paths that fit, in turn and beginning with the second. Empty if none does.
  std::string GetNextBg(int32_t level, int32_t openServerDay);

  // Empty if there is no such picture. Whether the package holds it is not checked.
  static std::string GetProgressPath(int32_t id, bool isFixed);

 private:
  struct Range {
    bool Contains(int32_t value) const { return min <= value && value <= max; }
    int32_t min;
    int32_t max;
  };
  struct Picture {
    std::string path;
    Range levels;
    Range days;
  };

  bool isFixed;
  Ids ids;
  std::vector<Picture> pictures;

  std::vector<std::string> fittingPaths;
  int32_t fittingLevel = -1;
  int32_t fittingDay = -1;
  size_t turn = 0;
};
