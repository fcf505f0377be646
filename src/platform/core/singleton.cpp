#include "platform/core/singleton.h"

#include <cassert>
#include <mutex>
#include <vector>

#include "platform/core/error.h"
#include "platform/core/pool.h"
#include "platform/core/worker.h"

namespace platform {
namespace {
constinit std::mutex mutex;
constinit std::vector<detail::SingletonPlace*> made;

detail::SingletonPlace* TakeYoungest() {
  const std::lock_guard lock(mutex);
  if (made.empty()) return nullptr;
  detail::SingletonPlace* youngest = made.back();
  made.pop_back();
  return youngest;
}
}  // namespace

void* detail::MakeSingleton(SingletonPlace& place) {
  const std::lock_guard making(place.making);
  if (void* instance = place.instance) return instance;
  if (place.isBeingMade)
    throw Error("the singleton {} is used by its own constructor", ClassName(place.type));

  place.isBeingMade = true;
  void* instance = nullptr;
  try {
    instance = place.make();
  } catch (...) {
    place.isBeingMade = false;
    throw;
  }
  place.isBeingMade = false;

  const std::lock_guard lock(mutex);
  made.push_back(&place);
  return place.instance = instance;
}

void DestroySingletons() {
  constexpr int MoreThanAnyWorldHas = 100'000;
  for (int count = 0;; ++count) {
    assert(count < MoreThanAnyWorldHas && "destructors of singletons keep making each other");
    Worker::StopAll();  // again each time: a destructor may have begun more work
    Pool::Drain();
    detail::SingletonPlace* youngest = TakeYoungest();
    if (!youngest) return;
    youngest->destroy(youngest->instance.exchange(nullptr));
  }
}
}  // namespace platform
