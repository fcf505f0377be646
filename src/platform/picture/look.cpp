#include "platform/picture/look.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "platform/core/singleton.h"

namespace platform {
namespace {
struct KnownLooks {
  std::map<std::string, Looks::Maker, std::less<>> byName{
      {"", Looks::Plain}, {"Plain", Looks::Plain}, {"Lit", Looks::Lit}, {"Glow", Looks::Glow}};
};

// Blends the four nearest pixels. Beyond its sides the texture begins anew.
Color Sample(const Pixels& pixels, Vector2 point) {
  const float x = (point.x - std::floor(point.x)) * pixels.width - 0.5f;
  const float y = (point.y - std::floor(point.y)) * pixels.height - 0.5f;
  const auto at = [&](float column, float row) {
    const auto keepIn = [](float place, int size) { return std::clamp(ToInt(place), 0, size - 1); };
    return pixels.At(keepIn(column, pixels.width), keepIn(row, pixels.height));
  };
  const float left = std::floor(x), low = std::floor(y);
  const Color lower = Lerp(at(left, low), at(left + 1, low), x - left);
  const Color upper = Lerp(at(left, low + 1), at(left + 1, low + 1), x - left);
  return Lerp(lower, upper, y - low);
}

Color ColorOf(const ShaderValues& values) {
  return values.IsStored("_Color") ? values.GetColor("_Color") : Color::White;
}

auto TextureAndColor(const ShaderValues& values) {
  const Ref<Texture> texture = values.GetTexture("_MainTex");
  const Pixels* pixels = texture ? &texture->GetPixels() : nullptr;
  if (pixels && pixels->all.empty()) pixels = nullptr;
  return [pixels, offset = values.GetTextureOffset("_MainTex"), scale = values.GetTextureScale("_MainTex"),
          color = ColorOf(values)](const Vertex& at) {
    const Color own = Scale(color, at.color);
    return pixels ? Scale(own, Sample(*pixels, Scale(at.texturePoint, scale) + offset)) : own;
  };
}
}  // namespace

void Looks::Add(std::string_view name, Maker maker) {
  Singleton<KnownLooks>().byName.insert_or_assign(std::string(name), maker);
}

Look Looks::Make(const Draw& draw, const Pass& pass) {
  const std::string_view name = draw.shader ? std::string_view(draw.shader->look) : "";
  const auto& known = Singleton<KnownLooks>().byName;
  const auto found = known.find(name);
  if (found == known.end()) throw Error("the shader \"{}\" has no look \"{}\"", draw.shader->name, name);
  return found->second(draw, pass);
}

Look Looks::Plain(const Draw& draw, const Pass&) {
  return [own = TextureAndColor(draw.values)](const Vertex& at) {
    const Color seen = own(at);
    return Scale(seen, {seen.a, seen.a, seen.a, 1});
  };
}

Look Looks::Lit(const Draw& draw, const Pass& pass) {
  return [look = pass.look, toSun = Unit(pass.look.towardSun), eye = pass.eye,
          own = TextureAndColor(draw.values)](const Vertex& at) {
    const Color light = look.ambientLight + look.sunlight * std::max(0.0f, Dot(Unit(at.normal), toSun));
    Color seen = Scale(own(at), light);
    if (look.hasFog) {
      const float haze = (Distance(eye, at.position) - look.fogStart) / (look.fogEnd - look.fogStart);
      seen = Lerp(seen, look.fogColor, haze);
    }
    seen.a = 1;
    return seen;
  };
}

Look Looks::Glow(const Draw& draw, const Pass& pass) {
  return [color = ColorOf(draw.values), eye = pass.eye](const Vertex& at) {
    const float facing = std::max(0.0f, Dot(Unit(at.normal), Unit(eye - at.position)));
    const Color light = color * std::pow(facing, 4.0f);
    return Color{light.r, light.g, light.b, 0};
  };
}
}  // namespace platform
