#pragma once

#include <string>

#include "foundation/text/a10001.h"
#include "resource/shaders/shader_runtime.h"

// The shader of the images that characters leave behind them, looked up at first use.
struct GhostShadowShader : foundation::Names<GhostShadowShader> {
  const std::string GhostShadow = Text(6);
  const platform::Ref<platform::Shader> _shaderAfterImage =
      ShaderRuntime::Instance().loader->Find(GhostShadow);
};
