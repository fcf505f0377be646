/*
 * Checks the colours that the "Character" look gives to single points, without painting a picture.
 * The fixture holds one draw and one pass. A test changes their values, keywords, time or eye, and
 * Show then builds the look from them anew and asks it for one point. What is set stays until the
 * test ends, so later expectations in a test build on earlier settings.
 */
#include "platform/picture/look.h"
#include "platform/picture/pictures.h"
#include "support/near.h"
#include "support/world_test.h"

namespace graphics {
namespace {
using namespace platform;

constexpr Color Grey(float light) { return {light, light, light}; }

// A surface that faces ahead, in the full light of a white sun.
class CharacterSurface : public test::WorldTest {
 protected:
  // The sun stands where the normals in Show point and there is no ambient light, so the light is
  // exactly 1. With a high light of 1 as well, a colour comes out as it went in, and any
  // difference is due to what a test sets.
  CharacterSurface() {
    pass.look = {.ambientLight = Color::Black, .sunlight = Color::White, .towardSun = Vector3::Forward};
    draw.values.SetFloat("_HighLight", 1);
  }
  ~CharacterSurface() override { DestroyNow(draw.shader); }

  static ShaderDescription Description() {
    ShaderDescription description;
    description.look = "Character";
    return description;
  }

  Color Show(Color color, Vector3 position = {}) const {
    return Looks::Make(draw, pass)({position, Vector3::Forward, {}, color});
  }

  // Black on the left, white on the right.
  static Ref<Texture> MakeTexture() {
    Pictures::Instance().areWanted = true;
    Pixels halves(2, 1, Color::Black);
    halves.At(1, 0) = Color::White;
    const Ref<Texture> texture = Texture::Create(2, 1);
    texture->SetPixels(halves);
    return texture;
  }

  Draw draw{nullptr, {}, Shader::FromDescription(Description()), {}};
  Pass pass;
};

TEST_F(CharacterSurface, ShowsTheTintsOfItsMaterialAndAllOtherColoursAsTheyAre) {
  const Color red{1, 0, 0}, wine{0.5f, 0.1f, 0.2f}, moss{0.3f, 0.5f, 0.3f}, sand{0.8f, 0.7f, 0.5f};
  EXPECT_EQ(Show(red), red);  // without tints
  draw.values.SetColor("_ColorR", wine);
  draw.values.SetColor("_ColorG", moss);
  draw.values.SetColor("_ColorB", sand);
  EXPECT_EQ(Show(red), wine);
  // Nearly pure green still counts as green, so the comparison must leave some room for rounding.
  EXPECT_EQ(Show({0, 0.999f, 0.001f}), moss);
  EXPECT_EQ(Show({0, 0, 1}), sand);
  // The first is reddish but not pure, the second has full red and full blue. Neither may be taken
  // for a tint's mark.
  for (const Color other : {Color{0.8f, 0.1f, 0.1f}, Color{1, 0, 1}}) EXPECT_EQ(Show(other), other);
}

TEST_F(CharacterSurface, LightsUpWithItsHighLight) {
  draw.values.SetFloat("_HighLight", 3);
  EXPECT_EQ(Show(Grey(0.2f)), Grey(0.6f));
}

TEST_F(CharacterSurface, LetsATextureRunOverItWhileAKeywordIsOn) {
  // At a speed of 0.25 these seconds are 10 million whole rounds, so the picture must be the same
  // as without them. A float near 4e7 moves in steps of 4 and would lose the 2 seconds on top, so
  // the rounds have to be taken off in double.
  constexpr double ManyRounds = 4e7;  // more than a year
  draw.values.SetTexture("_FlowTex", MakeTexture());
  draw.values.SetColor("_FlowColor", Grey(0.5f));
  draw.values.SetFloat("_FlowSpeedX", 0.25f);
  draw.toWorld = Matrix::Compose({10, 0, 0}, {}, Vector3::One);

  // The object stands at x = 10, so these are 0.25 and 0.75 within it: the black and the white
  // half of the texture.
  const Vector3 left{10.25f, 0, 0}, right{10.75f, 0, 0};
  // The texture is set, but no keyword is on yet, so nothing is added.
  EXPECT_EQ(Show(Grey(0.2f), right), Grey(0.2f));
  for (const char* keyword : {"EMISSIVE_FLOW_ON", "_FLOW_FLASH_ON", "_FLOW_FLASH2_ON"}) {
    SCOPED_TRACE(keyword);
    draw.keywords = {};
    draw.keywords.Set(keyword, true);
    pass.time = 0;
    EXPECT_EQ(Show(Grey(0.2f), left), Grey(0.2f));
    // White times the flow colour is added: 0.2 + 1 * 0.5 = 0.7. On the black half nothing is
    // added.
    EXPECT_EQ(Show(Grey(0.2f), right), Grey(0.7f));
    for (const double time : {2.0, 2.0 + ManyRounds}) {
      // After 2 seconds the texture has moved by 2 * 0.25 = 0.5, so the halves have changed
      // places.
      pass.time = time;
      EXPECT_EQ(Show(Grey(0.2f), left), Grey(0.7f)) << time;
      EXPECT_EQ(Show(Grey(0.2f), right), Grey(0.2f)) << time;
    }
  }
}

TEST_F(CharacterSurface, IsCoveredByItsTextureWhichMayScroll) {
  const Vector3 left{10.25f, 0, 0}, right{10.75f, 0, 0};
  draw.toWorld = Matrix::Compose({10, 0, 0}, {}, Vector3::One);
  draw.geometry = std::make_shared<Geometry>(Geometry{std::vector<Vertex>(3), {}});
  draw.values.SetTexture("_MainTex", MakeTexture());
  // This texture multiplies the colour instead of adding to it: 0.2 * 0 on the left, 0.2 * 1 on
  // the right.
  EXPECT_EQ(Show(Grey(0.2f), left), Color::Black);
  EXPECT_EQ(Show(Grey(0.2f), right), Grey(0.2f));
  // The left point now reads at 0.25 + 0.5 = 0.75, which is white. The right one reads at 1.25,
  // which wraps round to 0.25, black.
  draw.values.SetTextureOffset("_MainTex", {0.5f, 0});
  EXPECT_EQ(Show(Grey(0.2f), left), Grey(0.2f));
  EXPECT_EQ(Show(Grey(0.2f), right), Color::Black);
}

TEST_F(CharacterSurface, GleamsWhereTheMatricesTurnItAhead) {
  const auto turn = [&](const char* matrix, float degrees) {
    draw.values.SetMatrix(matrix,
                          Matrix::Compose({}, Quaternion::AngleAxis(degrees, Vector3::Up), Vector3::One));
  };
  draw.values.SetColor("_FlashColor", Grey(0.1f));
  draw.values.SetFloat("_FlashStrength", 2);
  draw.values.SetColor("_FlashColor2", Grey(0.3f));
  draw.values.SetFloat("_FlashStrength2", 1);
  constexpr struct {
    float first, second;  // degrees
    const char* keyword;
    float gleam;
  } Cases[] = {{0, 0, "EMISSIVE_FLOW_ON", 0},     {0, 0, "_FLOW_FLASH_ON", 0.2f},
               {90, 0, "_FLOW_FLASH_ON", 0},      {180, 0, "_FLOW_FLASH2_ON", 0.3f},
               {360, 0, "_FLOW_FLASH2_ON", 0.5f}, {0, 180, "_FLOW_FLASH2_ON", 0.2f}};
  // A flash adds its colour times its strength where its matrix leaves the normal ahead: 0.1 * 2 =
  // 0.2 for the first, 0.3 * 1 = 0.3 for the second. _FLOW_FLASH_ON shows the first alone and
  // _FLOW_FLASH2_ON both, so a full turn of 360 degrees gives 0.5.
  for (const auto& [first, second, keyword, gleam] : Cases) {
    SCOPED_TRACE(fmt::format("{} {} {}", keyword, first, second));
    draw.keywords = {};
    draw.keywords.Set(keyword, true);
    turn("_FlashNormalRotM", first);
    turn("_FlashNormalRotM2", second);
    EXPECT_EQ(Show(Grey(0.2f)), Grey(0.2f + gleam));
  }
}

TEST_F(CharacterSurface, ShinesAlongItsRim) {
  draw.values.SetColor("_RimColor", Grey(0.4f));
  draw.values.SetFloat("_RimStrength", 2);
  // The rim adds up to 0.4 * 2 = 0.8. Seen from ahead it adds nothing, from the side all of it.
  // The third eye is 60 degrees off the normal, whose cosine is 0.5, and 0.8 * (1 - 0.5)^3 = 0.1.
  for (const auto& [eye, light] :
       {std::pair{Vector3{0, 0, 5}, 0.0f}, {{5, 0, 0}, 0.8f}, {{3, 0, std::sqrt(3.0f)}, 0.1f}}) {
    pass.eye = eye;
    EXPECT_EQ(Show(Grey(0.2f)), Grey(0.2f + light));
  }
}
}  // namespace
}  // namespace graphics
