#pragma once

#include <cstdint>
#include <vector>

#include "combat/managers/pooled_manager.h"
#include "platform/core/not_built.h"

// Where a buff comes from, and what may become of it.
struct BufferSource {
  bool isClient = false;           // the client's own, and not the server's
  bool conditionCreate = true;     // with others that are there it may make new ones
  bool canReplaceByServer = true;  // the server may put the same one in its place
};

// The buffs of a creature. Not built yet: it has none, and whoever gives it one raises.
class BufferManager final : public PooledManager {
 public:
  // In milliseconds. Above 0 the buff lasts so long.
  static constexpr float TableTime = 0, WithoutEnd = -1, Remove = -2;

  // False if it is refused.
  bool AddBuffer(int32_t /*bufferID*/, float /*duration*/, const BufferSource& /*source*/) {
    throw platform::NotBuilt("BufferManager.AddBuffer");
  }
  void RemoveBuffer(int32_t /*bufferID*/) { throw platform::NotBuilt("BufferManager.RemoveBuffer"); }
  void ClearAllClientBuffers() { throw platform::NotBuilt("BufferManager.ClearAllClientBuffers"); }
  void ClearAllServerBuffer() {}

  bool ContainsBuffer(int32_t /*bufferID*/) const { return false; }
  // The first to come is the first in the list.
  const std::vector<int32_t>& GetCurBufferIDList() const { return ids; }
  // In seconds; 0 for one that it lacks.
  float GetBufferRemainTime(int32_t /*bufferID*/) const {
    throw platform::NotBuilt("BufferManager.GetBufferRemainTime");
  }

 private:
  std::vector<int32_t> ids;
};
