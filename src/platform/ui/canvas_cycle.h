#pragma once

#include <vector>

#include "platform/core/object.h"

namespace platform {
class Canvas;
class Graphic;

// Brings the UI up to date, once in each frame.
class CanvasCycle : public Object {
 public:
  static CanvasCycle& Instance();

  CanvasCycle();

  // Root canvases take the size of the screen; then each layout that has changed is rebuilt, and each graphic
  // that asked for it, once. For those who cannot wait for the frame to do it.
  void Run();

 private:
  friend class Canvas;
  friend class Graphic;

  std::vector<Ref<Canvas>> canvases;  // all that run
  std::vector<Ref<Graphic>> dirtyGraphics;
};
}  // namespace platform
