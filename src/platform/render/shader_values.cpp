#include "platform/render/shader_values.h"

#include <fmt/ranges.h>

#include <ranges>
#include <utility>

#include "platform/math/scalar.h"

namespace platform {
float ShaderValues::GetFloat(std::string_view name) const {
  const int32_t* whole = FindStored<int32_t>(name);
  return whole ? static_cast<float>(*whole) : Get<float>(name);
}

int32_t ShaderValues::GetInt(std::string_view name) const {
  const int32_t* whole = FindStored<int32_t>(name);
  return whole ? *whole : ToInt(Get<float>(name));
}

Color ShaderValues::GetColor(std::string_view name) const {
  const Vector4 parts = GetVector(name);
  return {parts.x, parts.y, parts.z, parts.w};
}

Vector4 ShaderValues::GetVector(std::string_view name) const { return Get<Vector4>(name); }
Matrix ShaderValues::GetMatrix(std::string_view name) const { return Get(name, Matrix{.columns = {}}); }
Ref<Texture> ShaderValues::GetTexture(std::string_view name) const { return Get<TextureUse>(name).texture; }
Vector2 ShaderValues::GetTextureOffset(std::string_view name) const { return Get<TextureUse>(name).offset; }
Vector2 ShaderValues::GetTextureScale(std::string_view name) const { return Get<TextureUse>(name).scale; }

void ShaderValues::SetFloat(std::string_view name, float number) { values.Set(name, number); }
void ShaderValues::SetInt(std::string_view name, int32_t number) { values.Set(name, number); }
void ShaderValues::SetVector(std::string_view name, Vector4 vector) { values.Set(name, vector); }
void ShaderValues::SetMatrix(std::string_view name, const Matrix& matrix) { values.Set(name, matrix); }

void ShaderValues::SetColor(std::string_view name, Color color) {
  SetVector(name, {color.r, color.g, color.b, color.a});
}

void ShaderValues::SetTexture(std::string_view name, Ref<Texture> texture) {
  TextureUse use = Get<TextureUse>(name);
  use.texture = texture;
  use.still = nullptr;
  values.Set(name, use);
}

void ShaderValues::SetStill(std::string_view name, std::shared_ptr<Still> still) {
  SetTexturePart(name, &TextureUse::still, std::move(still));
}

std::shared_ptr<Still> ShaderValues::GetStill(std::string_view name) const {
  const auto [texture, offset, scale, still, sampling] = Get<TextureUse>(name);
  return still || !texture ? still : texture->GetStill();
}

Sampling ShaderValues::GetSampling(std::string_view name) const {
  const auto [texture, offset, scale, still, sampling] = Get<TextureUse>(name);
  return still || !texture ? sampling : texture->sampling;
}

void ShaderValues::HoldStills() {
  for (const auto& [name, value] : values) {
    if (!std::holds_alternative<TextureUse>(value)) continue;
    auto& use = std::get<TextureUse>(*values.Find(name));
    if (use.still || !use.texture) continue;
    use.still = use.texture->GetStill();
    use.sampling = use.texture->sampling;
  }
}

void ShaderValues::SetTextureOffset(std::string_view name, Vector2 offset) {
  SetTexturePart(name, &TextureUse::offset, offset);
}

void ShaderValues::SetTextureScale(std::string_view name, Vector2 scale) {
  SetTexturePart(name, &TextureUse::scale, scale);
}

void ShaderValues::AddMissing(const ShaderValues& other) {
  for (const auto& [name, value] : other.values) values.Add(name, value);
}

std::vector<std::string> ShaderValues::ListStored() const {
  std::vector<std::string> names;
  for (const auto& [name, value] : values) names.push_back(name);
  return names;
}

std::string ShaderValues::ToText(std::string_view name) const {
  const auto number = [](float value) { return fmt::format("{:.4g}", value); };
  const auto row = [&](Vector4 parts) {
    return fmt::format("({} {} {} {})", number(parts.x), number(parts.y), number(parts.z), number(parts.w));
  };
  if (const Matrix* matrix = FindStored<Matrix>(name))
    return fmt::format("{}", fmt::join(matrix->columns | std::views::transform(row), " "));
  if (FindStored<Vector4>(name)) return row(GetVector(name));
  const Ref<Texture> texture = GetTexture(name);
  if (texture) return fmt::format("{} x {}", texture->width, texture->height);
  return FindStored<TextureUse>(name) ? "none" : number(GetFloat(name));
}

template <class T> const T* ShaderValues::FindStored(std::string_view name) const {
  return std::get_if<T>(values.Find(name));
}

template <class T> T ShaderValues::Get(std::string_view name, const T& otherwise) const {
  if (const T* stored = FindStored<T>(name)) return *stored;
  const ShaderValues* defaults = GetDefaults();
  return defaults ? defaults->Get(name, otherwise) : otherwise;
}

template <class T> void ShaderValues::SetTexturePart(std::string_view name, T TextureUse::*part, T value) {
  TextureUse use = Get<TextureUse>(name);
  use.*part = value;
  values.Set(name, use);
}
}  // namespace platform
