/*
 * These tests check the looks, functions that turn a vertex into a colour for a given draw and
 * pass. One makes a look for each built-in shader, the other changes sun, fog and eye step by step
 * and evaluates the same vertex again.
 */
#include "platform/picture/look.h"

#include "platform/data/json.h"
#include "platform/scene/built_in.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
using LooksOfShaders = test::WorldTest;

Draw DrawOf(std::string_view shader) {
  Draw draw{nullptr, {}, Shader::Find(shader), {}};
  draw.Dress(nullptr);
  return draw;
}

TEST_F(LooksOfShaders, AreNamedForAllThatAreBuiltIn) {
  // The names come from the built-in list itself, so a shader added there without a look fails
  // here under its name.
  const Value list = ParseJson(BuiltIn::Text("shaders/built_in").value());
  for (const auto& [name, description] : list.As<Map>()) {
    const Draw draw = DrawOf(name);
    EXPECT_NE(draw.shader->look, "") << name;
    EXPECT_NO_THROW(Looks::Make(draw, {})) << name;
  }
}

// A slope under a scale that makes it steeper. The sun stands right over it.
TEST_F(LooksOfShaders, ShowLightFogAndWhatOneCanSeeThrough) {
  // Stretched twice in y, the slope {1, 1, 0} has its true normal along {2, 1, 0}, which is where
  // the sun stands.
  Draw draw{nullptr, Matrix::Compose({}, {}, {1, 2, 1}), nullptr, {}};
  Pass pass;
  pass.look = {.ambientLight = Color::Black, .sunlight = {1, 0.5f, 0}, .towardSun = {2, 1, 0}};
  const Vertex vertex{{0, 0, 10}, draw.toWorld.TransformDirection({1, 1, 0}), {}, {1, 1, 1, 0.5f}};
  const auto show = [&](Looks::Maker look) { return look(draw, pass)(vertex); };
  EXPECT_EQ(show(Looks::Lit), (Color{1, 0.5f, 0}));
  // The colour is already multiplied by the alpha of 0.5.
  EXPECT_EQ(show(Looks::SeeThrough), (Color{0.5f, 0.25f, 0, 0.5f}));
  EXPECT_EQ(show(Looks::Plain), (Color{0.5f, 0.5f, 0.5f, 0.5f}));
  EXPECT_EQ(show(Looks::Glow), Color::Clear);  // seen from the side

  pass.look.hasFog = true;
  pass.look.fogColor = {0, 0.5f, 1};
  // The vertex is 10 away, half of 20, so light and fog mix evenly: (1 + 0) / 2, (0.5 + 0.5) / 2
  // and (0 + 1) / 2.
  pass.look.fogEnd = 20;
  EXPECT_EQ(show(Looks::Lit), (Color{0.5f, 0.5f, 0.5f}));
  EXPECT_EQ(show(Looks::SeeThrough), (Color{0.25f, 0.25f, 0.25f, 0.5f}));
  // At a right angle to the normal the sun gives nothing, and half of the fog colour remains.
  pass.look.towardSun = {-1, 2, 0};
  EXPECT_EQ(show(Looks::Lit), (Color{0, 0.25f, 0.5f}));
  pass.eye = vertex.position + Unit(Vector3{2, 1, 0}) * 10;
  // Alpha and fog each halve the glow to 0.25. It fades to black instead of the fog's colour, and
  // its alpha of 0 covers nothing.
  EXPECT_EQ(show(Looks::Glow), (Color{0.25f, 0.25f, 0.25f, 0}));
  pass.isOrthographic = true;
  // The direction has to be taken before the eye moves sideways. Depth along it stays 10, while
  // the plain distance of about 32 would lie beyond the fog.
  pass.eyeForward = Unit(vertex.position - pass.eye);
  pass.eye.z += 30;
  EXPECT_EQ(show(Looks::Glow), (Color{0.25f, 0.25f, 0.25f, 0})) << "it looks straight at all things";
}
}  // namespace
}  // namespace platform
