#pragma once

#include "foundation/system/driver_behaviour.h"

namespace engine {
// The driver of a client that does not boot: for tests, benchmarks and the tour. It copies the clocks for the
// game, hosts the routines, those of `HttpWrappr` too, and has both timer heaps ticked.
class BareDriver final : public DriverBehaviour {
 public:
  static constexpr int kFrameOrder = -100;

  // Loads both text tables, takes the content's loose files, config tables too, and makes the persistent
  // object "Driver".
  static platform::Ref<BareDriver> Create();

 private:
  void OnFrame() override;
};
}  // namespace engine
