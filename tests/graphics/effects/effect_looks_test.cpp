/*
 * Checks three effect looks, BentScene, Tinted and Afterimage, as plain functions: each takes a
 * draw and a pass and gives a function from a surface point to a colour. The draws have neither
 * mesh nor shader, since the looks read just the values that the tests set.
 */
#include "graphics/effects/effect_looks.h"

#include "platform/picture/pictures.h"
#include "support/near.h"
#include "support/world_test.h"

namespace graphics {
namespace {
using namespace platform;

using EffectLooks = test::WorldTest;

// In a view that is twice as wide as high, the square picture fills the middle.
TEST_F(EffectLooks, ShowTheSceneBehindThem) {
  Pictures::Instance().areWanted = true;
  const Color red{1, 0, 0}, blue{0, 0, 1};
  Pixels halves(2, 1, red);
  halves.At(1, 0) = blue;
  const Ref<Texture> scene = Texture::Create(2, 1);
  // Without blending a point is plain red or plain blue. Without repeating, points beyond the
  // picture take its outermost pixel, which the points at -1.9 and 1.9 rely on.
  scene->sampling = {.blends = false, .repeats = false};
  scene->SetPixels(halves);
  Draw draw{nullptr, {}, nullptr, {}};
  draw.values.SetTexture("_SceneTex", scene);
  draw.values.SetColor("_Color", Color::White);
  Pass pass;
  // Halves x, so the view reaches from -2 to 2 and the picture from -1 to 1.
  pass.toView = Matrix::Compose({}, {}, {0.5f, 1, 1});
  const auto show = [&](float x, Vector3 normal) {
    return BentScene(draw, pass)({{x, 0, 0}, normal, {}, {}});
  };
  for (const auto& [x, color] : {std::pair{-1.9f, red}, {-0.1f, red}, {0.1f, blue}, {1.9f, blue}})
    EXPECT_EQ(show(x, -Vector3::Forward), color) << x;
  draw.values.SetFloat("_Strength", 0.2f);
  // The normal to the left moves the place that is looked up from 0.1 over the middle into the red
  // half.
  EXPECT_EQ(show(0.1f, -Vector3::Right), red);
}

TEST_F(EffectLooks, TintsCoverAsMuchAsTheirAlphaTells) {
  Draw draw{nullptr, {}, nullptr, {}};
  draw.values.SetColor("_TintColor", {1, 0.5f, 0, 0.5f});
  Pass pass;
  pass.look.ambientLight = Color::White;
  pass.look.sunlight = Color::Black;
  // The colour comes out multiplied by its alpha: 1 * 0.5, 0.5 * 0.5 and 0.
  EXPECT_EQ(Tinted(draw, pass)({{}, Vector3::Up, {}, Color::White}), (Color{0.5f, 0.25f, 0, 0.5f}));
}

TEST_F(EffectLooks, AfterimagesShineMostWhereTheyTurnFromTheEyeAndFadeToNothing) {
  Draw draw{nullptr, {}, nullptr, {}};
  draw.values.SetColor("_Color", {1, 0.5f, 0});
  Pass pass;
  pass.eye = {0, 0, 5};
  constexpr Vector3 Ahead{0, 0, 1}, Slanting{0, 0.8f, 0.6f}, Aside{0, 1, 0};
  constexpr struct {
    float rim, inside;
    Vector3 normal;
    float light;
  } Cases[] = {{1.2f, 0, Ahead, 0},    {1.2f, 0, Slanting, 0.48f}, {1.2f, 0, Aside, 1.2f},
               {0, 0.3f, Ahead, 0.3f}, {0.6f, 0.3f, Aside, 0.9f},  {0, 0, Aside, 0}};
  // The light is rim * (1 - cosine to the eye) + inside. For the slanting normal the cosine is
  // 0.6, so 1.2 * 0.4 = 0.48.
  for (const auto& [rim, inside, normal, light] : Cases) {
    SCOPED_TRACE(fmt::format("{} {} {}", rim, inside, light));
    draw.values.SetFloat("_Rim", rim);
    draw.values.SetFloat("_Inside", inside);
    const Color color = Afterimage(draw, pass)({{}, normal, {}, {}});
    EXPECT_NEAR(color.r, light, 1e-5f);
    EXPECT_NEAR(color.g, light / 2, 1e-5f);
    // Where there is no light, nothing behind may be darkened. Even a light of 1.2 must leave
    // alpha below 1.
    EXPECT_EQ(color.a > 0, light > 0) << "what it hides";
    EXPECT_LT(color.a, 1) << "it is see-through";
  }
}
}  // namespace
}  // namespace graphics
