#pragma once

#include <cstdint>
#include <deque>
#include <string>

// When a batch has its turn: the highest comes first. Scripts pass the number, and any other serves as well.
struct PreloadPriority {
  static constexpr uint32_t PRIORITY_ONE = 1;
  static constexpr uint32_t PRIORITY_TWO = 2;
  static constexpr uint32_t PRIORITY_THREE = 3;
};

// A batch of assets that load one after the other.
struct PreloadResource {
  // Starts with the next asset, unless the pool is loading. False for a batch that is done.
  bool Update();

  uint32_t priority = PreloadPriority::PRIORITY_ONE;
  std::deque<std::string> paths;  // those still to load
};
