#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/data/ordered_map.h"
#include "platform/math/color.h"
#include "platform/math/matrix.h"
#include "platform/render/texture.h"

namespace platform {
// Values for the properties of a shader, by name. Any name can be set, and holds one value: a number, which
// reads as float and as int; four numbers, which read as colour and as vector; a matrix; or a texture with
// its offset and scale. Where there is none of the kind, and no default, all is zero or null, but a scale
// is 1. Only storing a new name allocates.
class ShaderValues {
 public:
  virtual ~ShaderValues() = default;

  float GetFloat(std::string_view name) const;
  int32_t GetInt(std::string_view name) const;  // cut toward zero
  Color GetColor(std::string_view name) const;
  Vector4 GetVector(std::string_view name) const;
  Matrix GetMatrix(std::string_view name) const;
  Ref<Texture> GetTexture(std::string_view name) const;
  Vector2 GetTextureOffset(std::string_view name) const;
  Vector2 GetTextureScale(std::string_view name) const;

  void SetFloat(std::string_view name, float number);
  void SetInt(std::string_view name, int32_t number);
  void SetColor(std::string_view name, Color color);
  void SetVector(std::string_view name, Vector4 vector);
  void SetMatrix(std::string_view name, const Matrix& matrix);
  void SetTexture(std::string_view name, Ref<Texture> texture);
  void SetTextureOffset(std::string_view name, Vector2 offset);
  void SetTextureScale(std::string_view name, Vector2 scale);
  // Back to the default.
  void Remove(std::string_view name) { values.Remove(name); }

  // Takes over each value of a name that is not stored here.
  void AddMissing(const ShaderValues& other);

  // For records of pictures. Once they are held, the textures show here what they showed at that moment.
  void HoldStills();
  void SetStill(std::string_view name, std::shared_ptr<Still> still);  // of no texture
  std::shared_ptr<Still> GetStill(std::string_view name) const;        // null without one
  Sampling GetSampling(std::string_view name) const;

  // Defaults do not count. The names come in the order in which they were first set.
  bool IsStored(std::string_view name) const { return values.Contains(name); }
  std::vector<std::string> ListStored() const;
  // A value as people write it: "0.5", "(1 0 0 1)", "64 x 32" for a texture.
  std::string ToText(std::string_view name) const;

 private:
  struct TextureUse {
    Ref<Texture> texture;
    Vector2 offset;
    Vector2 scale{1, 1};
    std::shared_ptr<Still> still;  // null while it is not held
    Sampling sampling;             // likewise
  };
  using Held = std::variant<float, int32_t, Vector4, Matrix, TextureUse>;

  virtual const ShaderValues* GetDefaults() const { return nullptr; }

  template <class T> const T* FindStored(std::string_view name) const;
  template <class T> T Get(std::string_view name, const T& otherwise = {}) const;
  template <class T> void SetTexturePart(std::string_view name, T TextureUse::*part, T value);

  OrderedMap<std::string, Held> values;
};
}  // namespace platform
