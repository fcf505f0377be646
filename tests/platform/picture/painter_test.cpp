#include "platform/core/random.h"
#include "platform/picture/painting_test.h"

namespace platform {
namespace {
using testing::Each, testing::ElementsAreArray;

constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1}, Black{0, 0, 0};

using Painting = test::PaintingTest;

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
  EXPECT_THAT(TakePicture(), Each(Color{0.5f, 0.25f, 0.25f}));
}

// A pixel that both triangles of the square painted, or neither, would stand out.
TEST_F(Painting, ShowsNoSeamInWhatOneCanSeeThrough) {
  Display::Instance().width = Display::Instance().height = 64;
  eye->isOrthographic = false;
  Transform& square = Put({-9999, -9999, 19998, 19998}, 2, {1, 1, 1, 0.4f})->GetTransform();
  Random random(1);
  for (int i = 0; i < 100; ++i) {
    const float tilt = i % 2 ? 30 : 0;
    square.SetEulerAngles({random.Float(-tilt, tilt), random.Float(-tilt, tilt), random.Float(0, 12 * tilt)});
    square.SetPosition({random.Float(-1, 1), random.Float(-1, 1), random.Float(2, 6)});
    ASSERT_THAT(TakePicture(), Each(Color{0.4f, 0.4f, 0.4f}));
  }
}

TEST_F(Painting, CutsWhatLeavesTheView) {
  const Ref<MeshRenderer> square = Put({-1, -99, 99, 99}, 2, Red);
  EXPECT_THAT(TakePicture(), ElementsAreArray({Black, Red, Red, Red,        //
                                               Black, Red, Red, Red,        //
                                               Black, Black, Black, Black,  //
                                               Black, Black, Black, Black}));

  // Ground that begins behind the camera.
  eye->isOrthographic = false;
  square->GetTransform().SetEulerAngles({90, 0, 0});
  square->GetTransform().SetPosition({-49, -1, 90});
  EXPECT_THAT(TakePicture(), ElementsAreArray({Red, Red, Red, Red,          //
                                               Red, Red, Red, Red,          //
                                               Black, Black, Black, Black,  //
                                               Black, Black, Black, Black}));
}

// The lower and upper row of pixels are half covered, up to beyond their middle or not quite so far.
TEST_F(Painting, ShowsEachSideOfATextureAtItsOwnEdge) {
  const Ref<Texture> texture = Texture::Create(1, 2);
  Pixels pixels(1, 2, Green);
  pixels.At(0, 1) = Red;
  texture->SetPixels(pixels);
  for (const float bottom : {-1.55f, -1.5f, -1.45f}) {
    const Ref<MeshRenderer> square = Put({-2, bottom, 4, 3}, 2, Color::White);
    square->GetSharedMaterial()->SetTexture("_MainTex", texture);
    const std::vector<Color> picture = TakePicture();
    EXPECT_EQ(picture.front(), Green * 0.5f + Black * 0.5f) << bottom;
    EXPECT_EQ(picture.back(), Red * 0.5f + Black * 0.5f) << bottom;
    DestroyNow(square);
  }
}

TEST_F(Painting, ShowsTheBacksOfThingsOnlyWithoutDepth) {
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
  EXPECT_THAT(TakePicture(), Each(Color{0.5f, 0.5f, 0}));
}

TEST_F(Painting, RecordsWhatIsInViewWithTheReplacementShader) {
  const Ref<MeshRenderer> square = Put({-1, -1, 2, 2}, 2, Red);
  const std::pair<Vector3, size_t> cases[] = {{{0, 0, 5}, 1},  {{2.5f, 0, 5}, 1}, {{3.5f, 0, 5}, 0},
                                              {{0, -4, 5}, 0}, {{0, 0, -5}, 0},   {{0, 0, 1001}, 0}};
  for (const auto& [place, count] : cases) {
    square->GetTransform().SetPosition(place);
    EXPECT_EQ(Pass::Of(*eye).draws.size(), count) << testing::PrintToString(place);
  }

  square->GetTransform().SetPosition({0, 0, 5});
  eye->replacementShader = Shader::Create("shadow", {});
  EXPECT_EQ(Pass::Of(*eye).draws.at(0).shader, eye->replacementShader);
}

// On the right half of the picture another camera sees a red thing, in the left half of its view. A nearer
// green thing, which it does not see, fills the whole picture.
TEST_F(Painting, CamerasClearTheirViewportsAsTheySay) {
  constexpr int RedLayer = 5;
  Put(Everywhere, 2, Green);
  Put({-1, -2, 1, 4}, 3, Red)->GetOwner().SetLayer(RedLayer);
  eye->layers = ~Layers::Bit(RedLayer);
  eye->isMain = true;

  const Ref<Camera> other = SceneObject::Copy(eye->GetOwner())->Get<Camera>();
  other->isMain = false;
  other->layers = Layers::Bit(RedLayer);
  other->viewport = {0.5f, 0, 1, 1};
  other->background = {0, 0, 1, 0};  // but the screen is never clear
  const std::tuple<CameraClear, Color, Color> cases[] = {{CameraClear::Sky, Red, Blue},
                                                         {CameraClear::Color, Red, Blue},
                                                         {CameraClear::Depth, Red, Green},
                                                         {CameraClear::Nothing, Green, Green}};
  for (const auto& [clear, third, fourth] : cases) {
    other->clear = clear;
    const std::vector<Color> picture = TakePicture();
    EXPECT_THAT(std::vector(picture.begin(), picture.begin() + 4),
                ElementsAreArray({Green, Green, third, fourth}))
        << static_cast<int>(clear);
  }
}
}  // namespace
}  // namespace platform
