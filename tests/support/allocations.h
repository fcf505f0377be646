#pragma once

#include <cstddef>
#include <functional>

namespace test {
// How often `call` uses operator new on this thread. Under a sanitizer malloc counts, too.
size_t CountAllocations(const std::function<void()>& call);
// The most bytes that `call` asks for at once, counted likewise.
size_t LargestAllocation(const std::function<void()>& call);
}  // namespace test
