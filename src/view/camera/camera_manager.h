#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The main camera.
struct CameraManager : foundation::Names<CameraManager> {
  const std::string MAIN_CAMERA_PREFAB = Text(11036);
};
