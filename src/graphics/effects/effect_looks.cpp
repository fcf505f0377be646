/*
 * Looks for effects, each a function that holds the material values read when it was made. Some
 * wrap a standard look and change its colour, others work the colour out from normal, eye and
 * view. BentScene and Afterimage also keep a reference to the pass, which must therefore outlive
 * them.
 */
#include "graphics/effects/effect_looks.h"

using namespace platform;

namespace graphics {
namespace {
// The width of a view by its height.
float AspectOf(const Matrix& toView) {
  const auto& [right, up, forward, position] = toView.columns;
  // Compares the lengths of the matrix's y and x rows, which turning the camera does not change.
  // Lengths of 2 and 1 mean a view twice as wide as high.
  return Length(Vector3{right.y, up.y, forward.y}) / Length(Vector3{right.x, up.x, forward.x});
}
}  // namespace

Look FadingGlow(const Draw& draw, const Pass& pass) {
  return [glow = Looks::Glow(draw, pass), alpha = draw.values.GetFloat("_Alpha")](const Vertex& at) {
    return glow(at) * alpha;
  };
}

Look Tinted(const Draw& draw, const Pass& pass) {
  const Color tint = draw.values.GetColor("_TintColor");
  return [surface = Looks::SeeThrough(draw, pass), filter = WithAlpha(tint, tint.a)](const Vertex& at) {
    return Scale(surface(at), filter);
  };
}

Look Volume(const Draw& draw, const Pass&) {
  return [color = draw.values.GetColor("_MainColor")](const Vertex& at) {
    constexpr float Solid = 0.4f, Shade = 0.35f;  // its sides are darker than its top
    // The top keeps its full colour, upright sides get 0.65 of it and the underside 0.3.
    return WithAlpha(color * (1 - Shade * (1 - Unit(at.normal).y)), color.a * Solid);
  };
}

Look BentScene(const Draw& draw, const Pass& pass) {
  if (!draw.values.GetStill("_SceneTex")) return [](const Vertex&) { return Color::Clear; };
  return [&pass, scene = Sampler(draw.values, "_SceneTex"), tint = draw.values.GetColor("_Color"),
          strength = draw.values.GetFloat("_Strength"), aspect = AspectOf(pass.toView)](const Vertex& at) {
    const Vector4 place = pass.toView * WithW(at.position, 1);
    // With a w of 0 the normal is turned but not moved.
    const Vector4 normal = pass.toView * WithW(Unit(at.normal), 0);
    const Vector2 inView = Vector2{place.x, place.y} / place.w + Vector2{normal.x, normal.y} * strength;
    // The picture is square, and as high as the view.
    const Vector2 point{inView.x * aspect, inView.y};
    // Brings view places from -1 to 1 into the texture's 0 to 1.
    const auto [r, g, b, a] = Scale(scene.At((point + Vector2{1, 1}) / 2), tint);
    return Color{r, g, b};
  };
}

Look Afterimage(const Draw& draw, const Pass& pass) {
  const ShaderValues& values = draw.values;
  return [color = values.GetColor("_Color"), rim = values.GetFloat("_Rim"),
          inside = values.GetFloat("_Inside"), &pass](const Vertex& at) {
    // It hides a little of what lies behind, or one would not see it before the sky.
    constexpr float Veil = 0.5f;
    const float facing = std::max(0.0f, Dot(Unit(at.normal), Unit(pass.TowardEye(at.position))));
    const float light = rim * (1 - facing) + inside;
    // Only alpha is clamped; the light itself may exceed 1.
    return Color{color.r * light, color.g * light, color.b * light, Clamp01(light) * Veil};
  };
}
}  // namespace graphics
