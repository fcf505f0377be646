#pragma once

#include <memory>
#include <string_view>

#include "platform/core/singleton.h"
#include "platform/render/shader.h"

// Finds shaders by name; null for one that it lacks.
class IShaderLoader {
 public:
  virtual ~IShaderLoader() = default;
  virtual platform::Ref<platform::Shader> Find(std::string_view name) = 0;
};

// Finds the built-in shaders.
class DefaultShaderLoader final : public IShaderLoader {
 public:
  platform::Ref<platform::Shader> Find(std::string_view name) override {
    return platform::Shader::Find(name);
  }
};

// Every shader that code needs by its name is found through here.
struct ShaderRuntime {
  static ShaderRuntime& Instance() { return platform::Singleton<ShaderRuntime>(); }

  std::unique_ptr<IShaderLoader> loader = std::make_unique<DefaultShaderLoader>();
};
