#pragma once

#include "foundation/system/engine_prop_utils.h"
#include "platform/render/shader.h"

// The built-in shader of the same name, which in the editor goes before a loaded one. Null if there is none,
// and for players.
inline platform::Ref<platform::Shader> FindEditorShader(const platform::Shader& loaded) {
  return EnginePropUtils::Instance().IsEditor ? platform::Shader::Find(loaded.name) : nullptr;
}
