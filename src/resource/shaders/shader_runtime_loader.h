#pragma once

#include "resource/shaders/shader_runtime.h"

// Finds shaders in the shader bundle.
class ShaderRuntimeLoader final : public IShaderLoader {
 public:
  // Folders and extension don't count. A missing shader is logged. In the editor a built-in one of the same
  // name takes its place.
  platform::Ref<platform::Shader> Find(std::string_view name) override;

  // Makes the materials of the most used shaders, of which later ones are copies.
  static void Warmup();
};
