/*
 * Checks that the "Dyed" look swaps pure red, green and blue for the three tints of the material
 * and leaves other colours alone, by asking one look for single points.
 */
#include "foundation/text/a10001.h"
#include "platform/picture/look.h"
#include "support/world_test.h"

namespace graphics {
namespace {
using namespace platform;
using DyedCloth = test::WorldTest;

TEST_F(DyedCloth, ShowsTheTintsOfItsMaterialAndAllOtherColoursAsTheyAre) {
  a10001::LoadLocal();
  ShaderDescription cloth;
  cloth.look = "Dyed";
  Draw draw{nullptr, {}, Shader::FromDescription(cloth), {}};
  const Color wine{0.5f, 0.1f, 0.2f}, moss{0.3f, 0.5f, 0.3f}, sand{0.8f, 0.7f, 0.5f}, brown{0.8f, 0.1f, 0.1f};
  draw.values.SetColor("_ColorR", wine);
  draw.values.SetColor("_ColorG", moss);
  draw.values.SetColor("_ColorB", sand);
  Pass pass;
  // White light from all around and no sun: the normal does not matter, and colours come out
  // undimmed.
  pass.look = {.ambientLight = Color::White, .sunlight = Color::Black};

  const Look look = Looks::Make(draw, pass);
  const auto show = [&](Color color) { return look({{}, {0, 1, 0}, {}, color}); };
  EXPECT_EQ(show({1, 0, 0}), wine);
  // A trace of blue must not keep green from being found.
  EXPECT_EQ(show({0, 0.999f, 0.001f}), moss);
  EXPECT_EQ(show({0, 0, 1}), sand);
  EXPECT_EQ(show(brown), brown);
  EXPECT_EQ(show({1, 0, 1}), (Color{1, 0, 1}));
  DestroyNow(draw.shader);
}
}  // namespace
}  // namespace graphics
