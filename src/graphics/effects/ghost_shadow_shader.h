#pragma once

#include "foundation/text/a10001.h"
#include "platform/core/singleton.h"
#include "resource/shaders/shader_runtime.h"

// The shader of the images that characters leave behind them. It is looked up at first use.
struct GhostShadowShader {
  static const GhostShadowShader& Instance() { return platform::Singleton<GhostShadowShader>(); }

  const platform::Ref<platform::Shader> _shaderAfterImage =
      ShaderRuntime::Instance().loader->Find(a10001::GetString(6));
};
