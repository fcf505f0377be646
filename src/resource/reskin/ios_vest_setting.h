#pragma once

#include "platform/core/singleton.h"
#include "platform/render/material.h"

struct IOSVestSetting {
  static IOSVestSetting& Instance() { return platform::Singleton<IOSVestSetting>(); }
  void OnCreateMaterial(platform::Material&) {}
  bool ForIOSVest = false;
};
