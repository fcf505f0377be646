/*
 * These tests check the painting of cameras: which things a pass records, in what order they cover
 * each other, and which pixels and texture points they meet. Most put squares before the camera
 * `eye` and compare the 4 by 4 pixels of TakePicture, which run from the lowest row up. The view
 * then reaches from -2 to 2 both ways, one unit for each pixel. Others look at the draws of
 * Pass::Of, or call Paint with a size and a first colour of their own.
 */
#include "platform/core/random.h"
#include "platform/picture/painting_test.h"
#include "platform/render/terrain.h"

namespace platform {
namespace {
using test::Blue, test::Green, test::Red;
using testing::Each, testing::ElementsAreArray;

constexpr Color Black{0, 0, 0};

using Painting = test::PaintingTest;

// The nearest square is put neither first nor last, so neither order of painting would give green
// by chance.
TEST_F(Painting, ShowsTheNearestThingWhateverTheOrder) {
  Put(Everywhere, 3, Red);
  Put(Everywhere, 2, Green);
  Put(Everywhere, 4, Blue);
  EXPECT_THAT(TakePicture(), Each(Green));
}

TEST_F(Painting, ShowsTheFarthestFirstOfWhatOneCanSeeThrough) {
  Put(Everywhere, 2, {1, 0, 0, 0.5f});
  Put(Everywhere, 3, {0, 1, 0, 0.5f});
  Put(Everywhere, 4, Blue);
  // Blue half covered by green is {0, 0.5, 0.5}, and red over that gives {0.5, 0.25, 0.25}. The
  // nearest was put first, so the order of putting would give another colour.
  EXPECT_THAT(TakePicture(), Each(Color{0.5f, 0.25f, 0.25f}));
}

TEST_F(Painting, ShowsWhatIsSortedHigherOverNearerThings) {
  Put(Everywhere, 2, {1, 0, 0, 0.5f});
  Put(Everywhere, 3, {0, 1, 0, 0.5f})->sortingOrder = 1;
  // The red is painted first, {0.5, 0, 0}, and the farther green over it, because its order is
  // higher.
  EXPECT_THAT(TakePicture(), Each(Color{0.25f, 0.5f, 0}));
}

// A pixel that both triangles of the square painted, or neither, would stand out.
TEST_F(Painting, ShowsNoSeamInWhatOneCanSeeThrough) {
  Display::Instance().width = Display::Instance().height = 64;
  eye->isOrthographic = false;
  Transform& square = Put({-9999, -9999, 19998, 19998}, 2, {1, 1, 1, 0.4f})->GetTransform();
  // The fixed seed repeats the same hundred places in each run.
  Random random(1);
  for (int i = 0; i < 100; ++i) {
    // Odd rounds tilt and turn the square, even ones only move it, so that its diagonal keeps its
    // direction across the pixels.
    const float tilt = i % 2 ? 30 : 0;
    square.SetEulerAngles({random.Float(-tilt, tilt), random.Float(-tilt, tilt), random.Float(0, 12 * tilt)});
    square.SetPosition({random.Float(-1, 1), random.Float(-1, 1), random.Float(2, 6)});
    // A pixel painted twice would be 0.4 + 0.6 * 0.4 = 0.64, and one left out would be 0.
    ASSERT_THAT(TakePicture(), Each(Color{0.4f, 0.4f, 0.4f}));
  }
}

TEST_F(Painting, CutsWhatLeavesTheView) {
  // It covers x from -1 and y up to 0 and goes far beyond the other sides of the view, which
  // leaves three columns of the two lower rows.
  const Ref<MeshRenderer> square = Put({-1, -99, 99, 99}, 2, Red);
  EXPECT_THAT(TakePicture(), ElementsAreArray({Black, Red, Red, Red,        //
                                               Black, Red, Red, Red,        //
                                               Black, Black, Black, Black,  //
                                               Black, Black, Black, Black}));

  // Ground that begins behind the camera.
  eye->isOrthographic = false;
  square->GetTransform().SetEulerAngles({90, 0, 0});
  // Lying flat one unit below the eye, it reaches from z = -9 to 90. Its corners behind the camera
  // have to be cut off before they are divided by their depth.
  square->GetTransform().SetPosition({-49, -1, 90});
  EXPECT_THAT(TakePicture(), ElementsAreArray({Red, Red, Red, Red,          //
                                               Red, Red, Red, Red,          //
                                               Black, Black, Black, Black,  //
                                               Black, Black, Black, Black}));
}

// Each row of pixels has its colour.
Ref<Texture> TextureOf(Color lower, Color upper) {
  const Ref<Texture> texture = Texture::Create(1, 2);
  Pixels pixels(1, 2, lower);
  pixels.At(0, 1) = upper;
  texture->SetPixels(pixels);
  return texture;
}

TEST_F(Painting, RepeatsTexturesAsTheirScaleAndOffsetSay) {
  Material& material = *Put(Everywhere, 2, Color::White)->GetSharedMaterial();
  material.SetTexture("_MainTex", TextureOf(Green, Red));
  material.SetTextureScale("_MainTex", {1, 2});
  // A point at height t takes 2 * t + 0.5. The middles of the rows, 0.125, 0.375, 0.625 and 0.875,
  // give 0.75, 1.25, 1.75 and 2.25, so upper and lower half alternate, beginning with red.
  material.SetTextureOffset("_MainTex", {0, 0.5f});
  EXPECT_THAT(TakePicture(), ElementsAreArray({Red, Red, Red, Red,          //
                                               Green, Green, Green, Green,  //
                                               Red, Red, Red, Red,          //
                                               Green, Green, Green, Green}));
}

// The lower and upper row of the picture are half covered, up to beyond their middle or not quite so far.
TEST_F(Painting, ShowsEachSideOfATextureAtItsOwnEdge) {
  const Ref<Texture> texture = TextureOf(Green, Red);
  // The middle of the lowest row lies at -1.5. If the square begins at -1.45, that middle is just
  // outside of it, and a repeating texture would give the red of its other end there.
  for (const float bottom : {-1.55f, -1.5f, -1.45f}) {
    const Ref<MeshRenderer> square = Put({-2, bottom, 4, 3}, 2, Color::White);
    square->GetSharedMaterial()->SetTexture("_MainTex", texture);
    const std::vector<Color> picture = TakePicture();
    EXPECT_EQ(picture.front(), (Color{0, 0.5f, 0})) << bottom;
    EXPECT_EQ(picture.back(), (Color{0.5f, 0, 0})) << bottom;
    // The next square has to stand alone, or the rows at the edges would be covered twice.
    DestroyNow(square);
  }
}

TEST_F(Painting, ShowsTexturesInPerspective) {
  eye->isOrthographic = false;
  eye->fieldOfView = 90;
  const Ref<MeshRenderer> ground = Put({-1, -1, 2, 2}, 2, Color::White);
  ground->GetTransform().SetEulerAngles({90, 0, 0});
  ground->GetTransform().SetPosition({0, -1, 2});
  ground->GetSharedMaterial()->SetTexture("_MainTex", TextureOf(Green, Red));
  // With a field of view of 90 degrees the middle of the lowest row looks down by 0.75 for each
  // unit ahead. It meets the ground, 1 below, at 1 / 0.75 = 1.33, which is before its middle at 2.
  EXPECT_EQ(TakePicture().at(1), Green);  // the ground up to two metres away, which is its near half
}

TEST_F(Painting, KeepsWhatOnlyAddsLight) {
  constexpr Color Light{4, 0, 0, 0};
  // With no pass at all the first colour comes back as it was, with a red above 1 and an alpha of
  // 0.
  EXPECT_THAT(Paint({}, 1, 1, Light).all, Each(Light));
}

TEST_F(Painting, ShowsTheBacksOfThingsOnlyWithoutDepth) {
  // The negative scale turns the back of the square to the camera.
  Put(Everywhere, 2, Red)->GetTransform().SetLocalScale({-1, 1, 1});
  Pass pass = Pass::Of(*eye);
  EXPECT_THAT(Paint({pass}, 4, 4).all, Each(Black));
  pass.hasDepth = false;
  EXPECT_THAT(Paint({pass}, 4, 4).all, Each(Red));
}

TEST_F(Painting, DrawsAMeshOnceMoreForEachFurtherMaterial) {
  const Ref<MeshRenderer> square = Put(Everywhere, 2, Color::White);
  const Ref<Material> first = square->GetSharedMaterial(), second = Material::Copy(*first);
  first->SetColor("_Color", Red);
  second->SetColor("_Color", {0, 1, 0, 0.5f});
  square->SetSharedMaterials({first, second});
  // The square is painted whole with each material in turn, so the second one's green covers the
  // red by half.
  EXPECT_THAT(TakePicture(), Each(Color{0.5f, 0.5f, 0}));
}

TEST_F(Painting, RecordsWhatIsInViewWithTheReplacementShader) {
  const Ref<MeshRenderer> square = Put({-1, -1, 2, 2}, 2, Red);
  // The square reaches 1 from its middle and the view 2. At x = 2.5 its edge at 1.5 is still seen,
  // at 3.5 the edge at 2.5 is not, and at y = -4 its top is at -3.
  const std::pair<Vector3, size_t> cases[] = {{{0, 0, 5}, 1},  {{2.5f, 0, 5}, 1}, {{3.5f, 0, 5}, 0},
                                              {{0, -4, 5}, 0}, {{0, 0, -5}, 0},   {{0, 0, 1001}, 0}};
  for (const auto& [place, count] : cases) {
    square->GetTransform().SetPosition(place);
    EXPECT_EQ(Pass::Of(*eye).draws.size(), count) << testing::PrintToString(place);
  }

  square->GetTransform().SetPosition({0, 0, 5});
  eye->replacementShader = Shader::Create("shadow", {});
  EXPECT_EQ(Pass::Of(*eye).draws.at(0).shader, eye->replacementShader);
  square->GetSharedMaterial()->SetRenderQueue(3000);
  EXPECT_EQ(Pass::Of(*eye).draws.size(), 1) << "whoever fades keeps his shadow";
  ShaderDescription glow;
  glow.renderQueue = 3000;
  // Now the shader itself has the queue 3000 and the thing drops out, whereas the same number set
  // on the material alone did not do that.
  square->GetSharedMaterial()->shader = Shader::Create("glow", glow);
  EXPECT_TRUE(Pass::Of(*eye).draws.empty()) << "light has none";

  // A renderer without materials is still recorded here, since the replacement shader draws it.
  square->SetSharedMaterials({});
  EXPECT_EQ(Pass::Of(*eye).draws.size(), 1);
  square->SetEnabled(false);
  EXPECT_TRUE(Pass::Of(*eye).draws.empty());
}

TEST_F(Painting, RecordsATerrainWhoseHillsRiseIntoView) {
  const auto terrain = SceneObject::Create("land")->Add<Terrain>();
  // Flat ground at -3 lies below the view, which ends at -2. A hill of 4 brings its top up to 1.
  terrain->GetTransform().SetPosition({0, -3, 0});
  EXPECT_TRUE(Pass::Of(*eye).draws.empty());

  // Each hill falls evenly to 0 at half its width, and hills add up: at x = 2 the first gives 2
  // and the second 1, together 3. Those without a width add nothing, although their height is 9.
  terrain->SetHills(
      {{0, 10, 8, 4}, {4, 10, 8, 2}, {0, 10, 0, 9}, {0, 10, -8, 9}});  // the last two have no width
  for (const auto& [x, height] : {std::pair(-4, 0), {-2, 2}, {0, 4}, {2, 3}, {4, 2}})
    EXPECT_NEAR(terrain->HeightAt(x, 10), height, 1e-5f) << x;
  terrain->layers.resize(1);
  terrain->layers[0] = {Texture::Create(1, 1), nullptr, {2, 5}, {0, 0.5f}};
  terrain->material = Material::Create(Shader::Create("ground", {}));
  const Draw draw = Pass::Of(*eye).draws.at(0);
  EXPECT_EQ(draw.shader, terrain->material->shader);
  EXPECT_EQ(draw.values.GetTexture("_MainTex"), terrain->layers[0].texture);
  // The layer repeats every 2 and 5 units, so the corner at 50, 50 has 50 / 2 = 25 and 50 / 5 +
  // 0.5 = 10.5.
  EXPECT_THAT(draw.geometry->vertices.back().texturePoint, test::IsNear<Vector2>({25, 10.5f}));
  // Vertices are relative to the terrain, so the top stands at 4 and not at 1.
  EXPECT_NEAR(std::ranges::max(draw.geometry->vertices, {}, [](const Vertex& one) { return one.position.y; })
                  .position.y,
              4, 1e-5f);
  terrain->SetSize({0, 100});
  EXPECT_TRUE(Pass::Of(*eye).draws.empty());
}

TEST_F(Painting, RecordsTheNearestValueOfEachName) {
  // Three places can name a value: the shader gives 1, the material 2 over it, and the block of
  // the renderer 3 over both. Each name is set in one place more than the one before.
  const Ref<MeshRenderer> square = Put(Everywhere, 2, Red);
  ShaderDescription shader;
  for (const char* name : {"a", "b", "c"}) shader.floats.Set(name, 1);
  const Ref<Material> material = Material::Create(Shader::Create("", shader));
  square->SetSharedMaterial(material);
  for (const char* name : {"b", "c"}) material->SetFloat(name, 2);
  square->propertyBlock.SetFloat("c", 3);
  material->keywords.Set("GLOW", true);

  const Draw draw = Pass::Of(*eye).draws.at(0);
  for (const auto& [name, value] : {std::pair("a", 1), {"b", 2}, {"c", 3}})
    EXPECT_EQ(draw.values.GetFloat(name), value) << name;
  EXPECT_TRUE(draw.keywords.IsOn("GLOW"));
}

// So many rows of pixels are painted part by part, and those without things have a shorter way.
TEST_F(Painting, CamerasThatSeeNothingClearNoMoreThanTheirViewport) {
  eye->viewport = {0.25f, 0.5f, 0.5f, 0.25f};
  eye->background = Blue;
  // On 4 by 48 pixels the viewport covers columns 1 and 2 and rows 24 to 35, so the rows 23 and 36
  // just beside it have to keep their first colour.
  const Pixels picture = Paint(Pass::OfScreen(), 4, 48, Red);
  for (const auto& [y, middle] : {std::pair(23, Red), {24, Blue}, {35, Blue}, {36, Red}}) {
    for (int x = 0; x < 4; ++x) EXPECT_EQ(picture.At(x, y), x == 1 || x == 2 ? middle : Red) << x << ' ' << y;
  }
}

// The main camera sees a green thing everywhere. On the right half another one sees a red thing behind that,
// in the left half of its view.
TEST_F(Painting, CamerasClearTheirViewportsAsTheySay) {
  constexpr int RedLayer = 5;
  Put(Everywhere, 2, Green);
  Put({-1, -2, 1, 4}, 3, Red)->GetOwner().SetLayer(RedLayer);
  // The copy is made before `eye` is changed, so the main camera keeps the whole screen.
  const Ref<Camera> main = SceneObject::Copy(eye->GetOwner())->Get<Camera>();
  main->isMain = true;
  main->layers = ~Layers::Bit(RedLayer);

  eye->layers = Layers::Bit(RedLayer);
  // The width of 1 reaches beyond the screen and is cut, which leaves 2 by 4 pixels that see x
  // from -1 to 1. The red thing from -1 to 0 fills the left one of these.
  eye->viewport = {0.5f, 0, 1, 1};
  eye->background = {0, 0, 1, 0};  // but the screen is never clear
  // Clearing only the depth keeps the green but lets the red show, although it is farther away. If
  // nothing is cleared, the depth of the green thing remains and hides it.
  const std::tuple<CameraClear, Color, Color> cases[] = {{CameraClear::Sky, Red, Blue},
                                                         {CameraClear::Color, Red, Blue},
                                                         {CameraClear::Depth, Red, Green},
                                                         {CameraClear::Nothing, Green, Green}};
  for (const auto& [clear, third, fourth] : cases) {
    eye->clear = clear;
    const std::vector<Color> picture = TakePicture();
    EXPECT_THAT(std::vector(picture.begin(), picture.begin() + 4),
                ElementsAreArray({Green, Green, third, fourth}))
        << static_cast<int>(clear);
  }
}
}  // namespace
}  // namespace platform
