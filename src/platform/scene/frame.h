#pragma once

#include "platform/core/event.h"

namespace platform {
// The steps of a frame that belong to other services. They join by listening.
enum class FrameStep {
  Input,      // 1, after the clocks
  Triggers,   // 3
  Pointers,   // 4
  Animation,  // 8: animators, trails, video time
  Rendering,  // 11: canvases, visibility, the rendering record, the debug GUI
};

// Calls everything that lives, in a fixed order. Main thread only, and never from inside a frame.
class Frame {
 public:
  // Runs one frame, and never waits; the program paces itself.
  static void Step(double realSeconds);
  static Event<>& At(FrameStep step);

  // `OnPause` for all components that were ever active, in the order of creation. A frame may call this.
  static void TellPause(bool paused);

  // `OnQuit` likewise; then requests are cancelled, objects destroyed with their hooks, threads joined and
  // all singletons destroyed. What is used after that belongs to a new world.
  static void ShutDown();

 private:
  template <class Method, class... Args> static void TellAll(Method hook, Args... arguments);
  static void DestroyAllObjects();
};
}  // namespace platform
