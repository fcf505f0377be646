#pragma once

#include "platform/core/not_built.h"

// Finds shaders in bundles.
struct ShaderRuntimeLoader {
  static void Warmup() { throw platform::NotBuilt("ShaderRuntimeLoader.Warmup"); }
};
