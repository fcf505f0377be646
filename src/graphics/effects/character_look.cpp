/*
 * Builds the colour function of a character by wrapping one Look in another. CharacterLook starts
 * with the lit surface and adds a layer for each feature that the material's values or keywords
 * ask for. A call enters at the layer added last and works inward: Covered and Dyed change the
 * vertex before they pass it on, while Brighter and WithLight change the colour that comes back.
 * Most material values are read while the look is built, so a later change needs a new look.
 */
#include "graphics/effects/character_look.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

using namespace platform;

namespace graphics {
namespace {
// A colour is not quite exact between the corners of a triangle.
bool IsNearly(Color color, Color pure) {
  constexpr float Tolerance = 0.01f;
  const Color apart = color - pure;
  // Alpha is not compared. (0.995, 0.004, 0) passes for red, as it is at most 0.005 off, but
  // (0.98, 0, 0) does not.
  return std::max({std::abs(apart.r), std::abs(apart.g), std::abs(apart.b)}) < Tolerance;
}

Look Dyed(Look surface, const ShaderValues& values) {
  struct Dye {
    Color pure, tint;
  };
  const std::array<Dye, 3> dyes = {{{{1, 0, 0}, values.GetColor("_ColorR")},
                                    {{0, 1, 0}, values.GetColor("_ColorG")},
                                    {{0, 0, 1}, values.GetColor("_ColorB")}}};
  return [surface = std::move(surface), dyes](Vertex at) {
    const auto* dye =
        std::ranges::find_if(dyes, [&](const Dye& one) { return IsNearly(at.color, one.pure); });
    // The vertex came by value, so only the inner surface sees the new colour. The tint replaces
    // alpha too.
    if (dye != dyes.end()) at.color = dye->tint;
    return surface(at);
  };
}

Look Brighter(Look surface, float highLight) {
  return [surface = std::move(surface), highLight](const Vertex& at) {
    const auto [r, g, b, a] = surface(at);
    return Color{r * highLight, g * highLight, b * highLight, a};
  };
}

// Adds the light's colour but keeps the surface's own alpha, so a gleam makes nothing more solid.
Look WithLight(Look surface, Look light) {
  return [surface = std::move(surface), light = std::move(light)](const Vertex& at) {
    const Color own = surface(at), more = light(at);
    return Color{own.r + more.r, own.g + more.g, own.b + more.b, own.a};
  };
}

// Models have no texture points. So the place in the object tells what lies there of a texture, which covers
// a metre.
auto TexturePoints(const Draw& draw) {
  return [fromWorld = Inverse(draw.toWorld)](Vector3 position) {
    const auto [x, y, z] = fromWorld.TransformPoint(position);
    // Adding x and z lets the texture run along sides that face either axis. The place (1, 2, 3)
    // in the object gives the point (4, 2).
    return Vector2{x + z, y};
  };
}

// A single vertex with a texture point other than zero is enough to say no, and so is a draw
// without geometry.
bool IsModel(const Draw& draw) {
  const auto hasNone = [](const Vertex& vertex) { return vertex.texturePoint == Vector2(); };
  return draw.geometry && std::ranges::all_of(draw.geometry->vertices, hasNone);
}

Look Covered(Look surface, const Draw& draw) {
  return [surface = std::move(surface), pointOf = TexturePoints(draw)](Vertex at) {
    at.texturePoint = pointOf(at.position);
    return surface(at);
  };
}

Look Flow(const Draw& draw, const Pass& pass) {
  const ShaderValues& values = draw.values;
  Sampler texture(values, "_FlowTex");
  texture.Fly({values.GetFloat("_FlowSpeedX"), values.GetFloat("_FlowSpeedY")}, pass.time);
  return [texture, color = values.GetColor("_FlowColor"), pointOf = TexturePoints(draw)](const Vertex& at) {
    const Color light = Scale(color, texture.At(pointOf(at.position)));
    // Weighted by its own alpha, so clear parts of the texture add no light, though WithLight
    // ignores alpha.
    return light * light.a;
  };
}

// Light that is brighter the more the surface turns away from the eye.
Look Rim(Color color, float strength, const Pass& pass) {
  // Holds the pass by reference, so the pass must outlive the look.
  return [light = color * strength, &pass](const Vertex& at) {
    constexpr float Sharpness = 3;
    const float facing = std::max(0.0f, Dot(Unit(at.normal), Unit(pass.TowardEye(at.position))));
    // Seen head-on this adds nothing; at a facing of 0.5 it adds an eighth of the light, and at
    // the outline all of it.
    return light * std::pow(1 - facing, Sharpness);
  };
}

// A gleam where the surface, turned by the matrix, faces ahead.
Look Flash(Color color, float strength, const Matrix& turn) {
  return [light = color * strength, turn](const Vertex& at) {
    constexpr float Sharpness = 8;
    const float facing = turn.TransformDirection(Unit(at.normal)).z;
    // Negative values are cut off first, since an even power would make the far side gleam as
    // well. A facing of 0.9 leaves about 0.43 of the light, 0.5 less than 0.01.
    return light * std::pow(std::max(0.0f, facing), Sharpness);
  };
}
}  // namespace

Look CharacterLook(const Draw& draw, const Pass& pass) {
  const ShaderValues& values = draw.values;
  // The keywords build on each other: the one for two flashes brings the first flash and the flow
  // with it.
  const bool flashesTwice = draw.keywords.IsOn("_FLOW_FLASH2_ON");
  const bool flashes = flashesTwice || draw.keywords.IsOn("_FLOW_FLASH_ON");
  const bool flows = flashes || draw.keywords.IsOn("EMISSIVE_FLOW_ON");
  const auto flash = [&](std::string_view color, std::string_view strength, std::string_view turn) {
    return Flash(values.GetColor(color), values.GetFloat(strength), values.GetMatrix(turn));
  };

  Look look = Looks::Lit(draw, pass);
  if (values.GetTexture("_MainTex") && IsModel(draw)) look = Covered(look, draw);
  if (values.IsStored("_ColorR")) look = Dyed(look, values);
  // Comes before the lights are added, so the highlight strengthens the surface but not flow,
  // flashes or rim.
  if (values.GetFloat("_HighLight") != 1) look = Brighter(look, values.GetFloat("_HighLight"));
  if (flows && values.GetTexture("_FlowTex")) look = WithLight(look, Flow(draw, pass));
  if (flashes) look = WithLight(look, flash("_FlashColor", "_FlashStrength", "_FlashNormalRotM"));
  if (flashesTwice) look = WithLight(look, flash("_FlashColor2", "_FlashStrength2", "_FlashNormalRotM2"));
  if (const float strength = values.GetFloat("_RimStrength"); strength != 0)
    look = WithLight(look, Rim(values.GetColor("_RimColor"), strength, pass));
  return look;
}
}  // namespace graphics
