#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "platform/render/asset.h"
#include "platform/render/keywords.h"
#include "platform/render/shader_values.h"

namespace platform {
// A shader as content tells it. Its properties are listed by kind, with their defaults.
struct ShaderDescription {
  static constexpr int32_t OpaqueQueue = 2000, FirstSeeThroughQueue = 2500;

  bool supported = true;
  int32_t renderQueue = OpaqueQueue;
  std::string look;  // how pictures show it; empty for texture and colour
  std::vector<std::string> keywords;
  OrderedMap<std::string, float> floats;
  OrderedMap<std::string, Color> colors;
  OrderedMap<std::string, Vector4> vectors;
  std::vector<std::string> textures;
};

// What holds for all shaders.
struct ShaderGlobals {
  static ShaderGlobals& Instance();

  Keywords keywords;
  int32_t detailLimit = std::numeric_limits<int32_t>::max();
  int warmUps = 0;  // calls of `Shader::WarmUpAll`
};

class Shader final : public Asset {
 public:
  // A shader of the built-in list: the same each time, until it is destroyed. Null if the list lacks it;
  // raises if the list is damaged.
  static Ref<Shader> Find(std::string_view name);
  // Makes all of that list now.
  static void WarmUpAll();
  // `Find` does not know these.
  static Ref<Shader> Create(std::string_view name, const ShaderDescription& description);
  static Ref<Shader> FromDescription(const ShaderDescription& description) { return Create("", description); }

  // The shader's properties, each with its default.
  const ShaderValues& GetProperties() const { return properties; }

  bool isSupported;
  const int32_t renderQueue;
  const std::string look;
  const std::vector<std::string> keywords;  // the keywords for which it has variants

 private:
  Shader(std::string_view name, const ShaderDescription& description);

  ShaderValues properties;
};
}  // namespace platform
