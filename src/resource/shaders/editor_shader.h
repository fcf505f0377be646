#pragma once

#include "foundation/system/engine_prop_utils.h"
#include "platform/render/shader.h"

// In the editor a built-in shader goes before a loaded one of its name. Null if there is none, and for
// players.
inline platform::Ref<platform::Shader> FindEditorShader(const platform::Shader& loaded) {
  return EnginePropUtils::Instance().IsEditor ? platform::Shader::Find(loaded.name) : nullptr;
}
