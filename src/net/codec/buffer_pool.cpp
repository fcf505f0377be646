/*
 * Keeps returned strings in a list for reuse; the one returned last goes out first.
 */
#include "net/codec/buffer_pool.h"

#include <utility>
#include <vector>

#include "platform/core/singleton.h"

namespace {
struct FreeBuffers : std::vector<std::string> {};
}  // namespace

std::string BufferPool::Get() {
  auto& free = platform::Singleton<FreeBuffers>();
  std::string buffer;
  if (free.empty()) {
    buffer.reserve(UNIT_BUFFER_LENGTH);
  } else {
    buffer = std::move(free.back());
    free.pop_back();
  }
  return buffer;
}

void BufferPool::Recycle(std::string buffer) {
  // Drops the text but in practice keeps the capacity, so a grown buffer need not grow again.
  buffer.clear();
  platform::Singleton<FreeBuffers>().push_back(std::move(buffer));
}
