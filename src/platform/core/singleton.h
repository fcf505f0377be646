#pragma once

#include <atomic>
#include <mutex>
#include <typeinfo>

namespace platform {
namespace detail {
struct SingletonPlace {
  void* (*make)();
  void (*destroy)(void*);
  const std::type_info& type;
  std::atomic<void*> instance = nullptr;
  std::recursive_mutex making = {};  // its own, so that a slow constructor holds up no other singleton
  bool isBeingMade = false;
};

template <class T> void* MakeInstance() { return new T(); }
template <class T> void DestroyInstance(void* instance) { delete static_cast<T*>(instance); }
template <class T> constinit SingletonPlace singletonPlace{MakeInstance<T>, DestroyInstance<T>, typeid(T)};

void* MakeSingleton(SingletonPlace& place);
}  // namespace detail

// Null if nobody has used it yet.
template <class T> T* SingletonIfMade() {
  return static_cast<T*>(detail::singletonPlace<T>.instance.load(std::memory_order_acquire));
}

// The one `T` of this world, made on first use, on whatever thread that is.
//   static Shop& Instance() { return Singleton<Shop>(); }
template <class T> T& Singleton() {
  T* instance = SingletonIfMade<T>();
  return instance ? *instance : *static_cast<T*>(detail::MakeSingleton(detail::singletonPlace<T>));
}

// The youngest goes first, and none while a worker or a pool job runs. A singleton is gone as soon as its
// destructor begins: whoever uses it then or later makes a new one, which goes in its turn.
void DestroySingletons();
}  // namespace platform
