#pragma once

#include "platform/core/delegate.h"
#include "platform/core/singleton.h"

// Where start-up waits for the device's first measurement. The measuring itself is not built yet.
struct Benchmark {
  static Benchmark& Instance() { return platform::Singleton<Benchmark>(); }

  // Whoever has measured and stored the quality level calls it.
  platform::Action<> OnEnd;
};
