#pragma once

#include "platform/core/singleton.h"

// The numbers of the layers for characters and their effects. Each member has the name of its layer.
struct ACTLayerUtils {
  static ACTLayerUtils& Instance() { return platform::Singleton<ACTLayerUtils>(); }

  // Reads the numbers from the layer table. Until then all are 0.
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
