/*
 * Fits the running canvases to the screen, then runs the layouts, then rebuilds the graphics that
 * asked, in the rendering step or whenever Run is called directly. Graphics come last because a
 * resize in the earlier steps makes them ask for new vertices.
 */
#include "platform/ui/canvas_cycle.h"

#include "platform/core/singleton.h"
#include "platform/scene/component_snapshot.h"
#include "platform/scene/frame.h"
#include "platform/ui/canvas.h"
#include "platform/ui/graphic.h"
#include "platform/ui/layout/layout.h"

namespace platform {
CanvasCycle& CanvasCycle::Instance() { return Singleton<CanvasCycle>(); }

CanvasCycle::CanvasCycle() { Frame::At(FrameStep::Rendering).Add<&CanvasCycle::Run>(this); }

void CanvasCycle::Run() {
  ComponentSnapshot running;  // a new size calls hooks, which may switch canvases on and off
  for (const Ref<Canvas> canvas : canvases) {
    if (canvas) running.Add(*canvas);
  }
  running.ForEach([](Component& canvas) {
    if (canvas.IsRunning()) static_cast<Canvas&>(canvas).FitScreen();
  });
  Layout::Instance().Run();
  // Rebuild asks for nothing itself, so the list doesn't grow while it is walked.
  for (const Ref<Graphic> graphic : dirtyGraphics) {
    if (graphic) graphic->Rebuild();
  }
  dirtyGraphics.clear();
}
}  // namespace platform
