#pragma once

#include <cstdint>

class LiveEntities;

// Numbers the entities that the client makes. After the last id it begins anew.
class ClientIDs {
 public:
  static constexpr uint32_t End = 0x80000;  // ids from here on are the servers'

  explicit ClientIDs(uint32_t last = 0) : last(last) {}
  uint32_t Take(const LiveEntities& entities);

 private:
  uint32_t last;
  bool hasBegunAnew = false;
};
