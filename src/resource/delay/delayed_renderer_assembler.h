#pragma once

#include "platform/core/event.h"
#include "platform/core/singleton.h"

// Gives a renderer its materials once they are loaded.
struct DelayedRendererAssembler {
  static DelayedRendererAssembler& Instance() { return platform::Singleton<DelayedRendererAssembler>(); }

  platform::Event<> UpdateCheck;  // the engine driver raises it in each frame
};
