#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/render/asset.h"
#include "platform/render/keywords.h"
#include "platform/render/shader.h"
#include "platform/render/shader_values.h"

namespace platform {
// A material as the description of an object writes it: {"shader": "Model"}, with a name if it is not the
// shader's, and colours in place of the shader's defaults.
struct MaterialDescription {
  std::string shader;
  std::string name;
  OrderedMap<std::string, Color> colors;
};

// A shader with values for its properties. What is not stored here reads as the shader's default.
class Material final : public Asset, public ShaderValues {
 public:
  // Named as the shader is. Raises without one.
  static Ref<Material> Create(Ref<Shader> shader);
  // Makes a material of a built-in shader. Raises if there is none of that name.
  static Ref<Material> FromDescription(const MaterialDescription& description);
  // A material with the same name, shader, values, keywords and queue.
  static Ref<Material> Copy(const Material& source);
  // Takes over all of another material but its name. Whoever shows this one sees the change.
  void Become(const Material& other);

  // Whether the shader lists it, whatever is stored.
  bool HasProperty(std::string_view property) const;

  // The queue of the shader, until another is set; a negative one goes back to the shader's.
  int32_t GetRenderQueue() const;
  void SetRenderQueue(int32_t queue) { renderQueue = queue; }

  // Whether it shows light or glass. A solid thing that fades has only another queue.
  bool HasSeeThroughShader() const;

  Ref<Shader> shader;  // changing it keeps all that is stored
  Keywords keywords;

 private:
  explicit Material(std::string_view name) : Asset(name) {}

  const ShaderValues* GetDefaults() const override { return shader ? &shader->GetProperties() : nullptr; }

  int32_t renderQueue = -1;
};
}  // namespace platform
