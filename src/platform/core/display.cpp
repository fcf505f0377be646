#include "platform/core/display.h"

#include "platform/core/error.h"
#include "platform/core/singleton.h"

namespace platform {
Display& Display::Instance() { return Singleton<Display>(); }

void Display::SetResolution(int newWidth, int newHeight, bool newFullScreen, int newRefreshRate) {
  if (newWidth <= 0 || newHeight <= 0) throw Error("no screen has {} x {} pixels", newWidth, newHeight);
  width = newWidth;
  height = newHeight;
  fullScreen = newFullScreen;
  if (newRefreshRate > 0) refreshRate = newRefreshRate;
}
}  // namespace platform
