#include "platform/render/frame_drawings.h"

#include "platform/scene/scene.h"

namespace platform {
std::vector<FrameDrawing> FrameDrawings::List() {
  std::vector<FrameDrawing> drawings;
  for (const Ref<FrameDrawer>& drawer : Scenes::FindAll<FrameDrawer>()) {
    if (drawer->IsRunning()) drawer->ListDrawings(drawings);
  }
  return drawings;
}
}  // namespace platform
