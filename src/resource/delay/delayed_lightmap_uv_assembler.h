#pragma once

#include "platform/core/event.h"
#include "platform/core/singleton.h"

// Gives a renderer or a terrain its place in the light maps once those are there.
struct DelayedLightmapUVAssembler {
  static DelayedLightmapUVAssembler& Instance() { return platform::Singleton<DelayedLightmapUVAssembler>(); }

  bool LoadLightmapFinished = false;
  platform::Event<> LoadLightmapFinishedEvent;
};
