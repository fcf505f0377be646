#include "platform/picture/look.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "platform/core/singleton.h"

namespace platform {
namespace {
struct KnownLooks {
  std::map<std::string, Looks::Maker, std::less<>> byName{
      {"", Looks::Plain},    {"Plain", Looks::Plain}, {"Lit", Looks::Lit}, {"SeeThrough", Looks::SeeThrough},
      {"Glow", Looks::Glow}, {"Sky", Looks::Sky}};
};

Color ColorOf(const ShaderValues& values) {
  return values.IsStored("_Color") ? values.GetColor("_Color") : Color::White;
}

auto TextureAndColor(const ShaderValues& values) {
  return [texture = Sampler(values), color = ColorOf(values)](const Vertex& at) {
    return Scale(Scale(color, at.color), texture.At(at.texturePoint));
  };
}

// How much the air hides of what lies there, from 0 to 1.
float HazeAt(Vector3 position, const Pass& pass) {
  const SceneLook& look = pass.look;
  if (!look.hasFog) return 0;
  return Clamp01((Length(pass.TowardEye(position)) - look.fogStart) / (look.fogEnd - look.fogStart));
}

// Normals come scaled as places are, and so an uneven scale tilts them. This gives them upright, at length 1.
auto Normals(const Draw& draw) {
  return [fromWorld = Inverse(draw.toWorld)](const Vertex& at) {
    const Vector3 own = fromWorld.TransformDirection(at.normal);
    const auto part = [&](size_t i) { return Dot(WithoutW(fromWorld.columns[i]), own); };
    return Unit(Vector3{part(0), part(1), part(2)});
  };
}

// The own colour in light and fog, not yet multiplied by its alpha.
auto LightAndFog(const Draw& draw, const Pass& pass) {
  return [&pass, toSun = Unit(pass.look.towardSun), normalOf = Normals(draw),
          own = TextureAndColor(draw.values)](const Vertex& at) {
    const Vector3 normal = normalOf(at);
    const Color sunlight = pass.look.sunlight * std::max(0.0f, Dot(normal, toSun));
    const Color skylight = pass.look.ambientLight * (0.8f + 0.2f * normal.y);  // most of it from above
    const Color surface = own(at), lit = Scale(surface, skylight + sunlight);
    const auto [r, g, b, a] = Lerp(lit, pass.look.fogColor, HazeAt(at.position, pass));
    return Color{r, g, b, surface.a};
  };
}

Color TimesAlpha(Color color) { return WithAlpha(color, color.a); }
}  // namespace

Sampler::Sampler(const ShaderValues& values, std::string_view name)
    : sampling(values.GetSampling(name)),
      offset(values.GetTextureOffset(name)),
      scale(values.GetTextureScale(name)) {
  const std::shared_ptr<Still> still = values.GetStill(name);
  pixels = still && !still->GetPixels().all.empty() ? &still->GetPixels() : nullptr;
}

// After each whole texture all looks the same again, so only the rest counts, which stays exact for months.
void Sampler::Fly(Vector2 speed, double seconds) {
  const auto fly = [&](float pace, float size) {
    const double flown = seconds * pace * size;
    return static_cast<float>(sampling.repeats ? flown - std::floor(flown) : flown);
  };
  offset += Vector2{fly(speed.x, scale.x), fly(speed.y, scale.y)};
}

Color Sampler::Blend(float x, float y) const {
  // The place lies between this pixel and the one before it.
  const int column = static_cast<int>(x + 0.5f), row = static_cast<int>(y + 0.5f);
  const float right = x + 0.5f - static_cast<float>(column), up = y + 0.5f - static_cast<float>(row);
  const auto mix = [](Color from, Color to, float share) { return from + (to - from) * share; };
  return mix(mix(GetPixel(column - 1, row - 1), GetPixel(column, row - 1), right),
             mix(GetPixel(column - 1, row), GetPixel(column, row), right), up);
}

Vector2 Sampler::GetPixelSize() const {
  if (!pixels) return {};
  return {1 / static_cast<float>(pixels->width), 1 / static_cast<float>(pixels->height)};
}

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
  return [own = TextureAndColor(draw.values)](const Vertex& at) { return TimesAlpha(own(at)); };
}

Look Looks::Lit(const Draw& draw, const Pass& pass) {
  return [lit = LightAndFog(draw, pass)](const Vertex& at) { return MakeSolid(lit(at)); };
}

Look Looks::SeeThrough(const Draw& draw, const Pass& pass) {
  return [lit = LightAndFog(draw, pass)](const Vertex& at) { return TimesAlpha(lit(at)); };
}

// The colour stands above, "_HorizonColor" around, and "_GroundColor" below. The texture hangs over all like
// a layer of clouds.
Look Looks::Sky(const Draw& draw, const Pass& pass) {
  return [&pass, color = ColorOf(draw.values), clouds = Sampler(draw.values),
          horizon = draw.values.GetColor("_HorizonColor"), ground = draw.values.GetColor("_GroundColor"),
          toSun = Unit(pass.look.towardSun)](const Vertex& at) {
    constexpr float Haze = 0.08f, CloudSize = 4, Sun = 900;
    const Vector3 direction = Unit(pass.TowardEye(at.position) * -1);
    if (direction.y <= 0) return MakeSolid(Lerp(horizon, ground, -direction.y / Haze));
    const Vector2 cloud = Vector2{direction.x, direction.z} / ((direction.y + Haze) * CloudSize);
    const Color above = Scale(color, clouds.At(cloud));
    const Color sun = pass.look.sunlight * std::pow(std::max(0.0f, Dot(direction, toSun)), Sun);
    return MakeSolid(Lerp(horizon, above, std::sqrt(direction.y)) + sun);
  };
}

Look Looks::Glow(const Draw& draw, const Pass& pass) {
  return [&pass, normalOf = Normals(draw), own = TextureAndColor(draw.values)](const Vertex& at) {
    const float facing = std::max(0.0f, Dot(normalOf(at), Unit(pass.TowardEye(at.position))));
    const Color light = TimesAlpha(own(at)) * std::pow(facing, 4.0f) * (1 - HazeAt(at.position, pass));
    return Color{light.r, light.g, light.b, 0};
  };
}
}  // namespace platform
