#pragma once

#include <cstddef>
#include <memory>

namespace net {
template <class T> struct ReturnToPool { void operator()(T* object) const; };

// An object from the pool. It goes back by itself, and may outlive the pool.
template <class T> using Pooled = std::unique_ptr<T, ReturnToPool<T>>;
}  // namespace net

// The decoded records and their attribute values, which are used again and again. Main thread only.
class PlutoDataObjectPool {
 public:
  // The most attribute values that wait in the pool: a burst of them keeps no memory.
  static constexpr size_t Max_Num = 40;

  // Gives an object that is as new. `T` is `AttachedInfo`, `CellAttachedInfo`, `BaseAttachedInfo` or
  // `EntityPropertyValue`.
  template <class T> static net::Pooled<T> Get();
};
