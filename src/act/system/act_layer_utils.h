#pragma once

#include "platform/core/singleton.h"

// The numbers of the layers that characters and their effects are on.
struct ACTLayerUtils {
  static ACTLayerUtils& Instance() { return platform::Singleton<ACTLayerUtils>(); }

  // Takes them from the layer table. Until then all are 0.
  static void Init();

  int TransparentFX = 0;
  int Actor = 0;
  int ActorFly = 0;
  int Terrain = 0;
  int Trigger = 0;
  int Wall = 0;
  int Default = 0;
  int Bloom = 0;
  int UI = 0;
};
