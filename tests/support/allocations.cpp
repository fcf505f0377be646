#include "support/allocations.h"

#include <algorithm>
#include <cstdlib>
#include <new>

namespace {
constinit thread_local size_t allocations = 0;
constinit thread_local size_t largest = 0;

void Note(size_t size) {
  ++allocations;
  largest = std::max(largest, size);
}
}  // namespace

size_t test::CountAllocations(const std::function<void()>& call) {
  const size_t before = allocations;
  call();
  return allocations - before;
}

size_t test::LargestAllocation(const std::function<void()>& call) {
  largest = 0;
  call();
  return largest;
}

#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)

// The sanitizers keep their own operator new, without which they would miss a wrong delete. They call this
// after each allocation.
extern "C" void __sanitizer_malloc_hook(const volatile void*, size_t size) { Note(size); }

#else

// The forms for arrays and those that don't throw call these.
void* operator new(size_t size, std::align_val_t alignment) {
  Note(size);
  void* memory = nullptr;
  const size_t boundary = std::max(static_cast<size_t>(alignment), sizeof(void*));
  if (posix_memalign(&memory, boundary, std::max<size_t>(size, 1)) != 0) throw std::bad_alloc();
  return memory;
}
void* operator new(size_t size) {
  return operator new (size, std::align_val_t{__STDCPP_DEFAULT_NEW_ALIGNMENT__});
}

void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
void operator delete(void* memory, std::align_val_t) noexcept { std::free(memory); }
void operator delete(void* memory, size_t, std::align_val_t) noexcept { std::free(memory); }

#endif
