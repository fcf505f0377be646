#pragma once

namespace platform {
// The screen, as far as the client reads and sets it. Main thread only.
struct Display {
  static Display& Instance();

  // A refresh rate of 0 keeps the present one.
  void SetResolution(int newWidth, int newHeight, bool newFullScreen, int newRefreshRate);

  int width = 1280;  // pixels
  int height = 720;
  bool fullScreen = true;
  int refreshRate = 60;

  int targetFrameRate = 30;  // the program paces itself to it, up to the refresh rate; 0 or less is that
  int verticalSyncCount = 0;
  bool neverSleep = false;
};
}  // namespace platform
