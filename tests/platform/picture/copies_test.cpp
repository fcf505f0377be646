/*
 * These tests check how one texture is copied into another, both on its own and as the image steps
 * that components of a camera take after it has drawn. A test sets up things, the camera `eye` and
 * mostly a Lens, which hands the test's own step to the camera's hooks and notes their order in
 * `calls`. The picture is then painted with TakePicture or RenderOnce, or its copies are listed as
 * text by ListSteps. Listing runs the hooks just as painting does, so `calls` and the log grow
 * with both.
 */
#include "platform/picture/copies.h"

#include "platform/picture/painting_test.h"
#include "platform/render/projector.h"
#include "platform/render/render_texture.h"

namespace platform {
namespace {
using test::Blue, test::Green, test::Raises, test::Red;
using testing::Each, testing::ElementsAre;

// Writes down when it is called, and takes the image steps that a test gives it.
struct Lens : Component {
  void OnDrawing() override { calls.push_back("drawing"); }
  // The camera takes squares from within this hook. Asked outside of it, even right after
  // RenderOnce, it raises an error, as the test of squares checks at its end.
  void OnDrawn() override {
    calls.push_back("drawn");
    if (square) GetOwner().Get<Camera>()->DrawSquare(square);
  }
  void OnImage(RenderTexture& source, RenderTexture& target) override {
    calls.push_back("image");
    // A step may leave its target unwritten or throw; the picture then goes on as the source held
    // it.
    if (step) step(source, target);
  }

  Ref<Material> square;
  std::function<void(RenderTexture& source, RenderTexture& target)> step;
  std::vector<std::string> calls;
};

struct Copies : test::PaintingTest {
  // In a copy the colour multiplies the source, so 0.5 halves it. For a square or a projector its
  // alpha says how far it covers what is already there.
  static Ref<Material> Tint(Color color) {
    const Ref<Material> material = Material::Create(Shader::Create("tint", {}));
    material->SetColor("_Color", color);
    return material;
  }
  static std::vector<std::string> ListSteps() {
    std::vector<std::string> texts;
    for (const CopyStep& step : ListCopies(Pass::OfScreen(), 4, 4)) texts.push_back(step.ToText());
    return texts;
  }
};

TEST_F(Copies, ShowWhatTheirSourceAndTheirMaterialHeldAtThatMoment) {
  const Ref<RenderTexture> source = RenderTexture::TakeTemporary(2, 2), first = RenderTexture::Create(2, 2),
                           second = RenderTexture::Create(1, 1);
  const Ref<Texture> white = Texture::Create(1, 1);
  const Ref<Material> tint = Tint(Red);
  source->Copy(*white, tint);
  first->Copy(*source);
  tint->SetColor("_Color", Green);
  source->Copy(*white, tint);
  second->Copy(*source);
  // The temporary goes back before any pixels are read. The two copies must therefore have kept
  // red and green for themselves, although the material and the source changed between them.
  RenderTexture::GiveBack(source);
  EXPECT_THAT(first->GetPixels().all, Each(Red));
  EXPECT_THAT(second->GetPixels().all, Each(Green));
  EXPECT_THAT(source->GetPixels().all, Each(Color::Clear));
}

TEST_F(Copies, KeepHighColoursAndAlphaAndTheSidesOfTheirSource) {
  // A red of 4 lies far above 1 and the alpha is only a half, so a copy that cut off or multiplied
  // either of them would show.
  Pixels halves(2, 1, {4, 0, 0, 0.5f});
  halves.At(1, 0) = Blue;
  const Ref<Texture> source = Texture::Create(2, 1);
  source->SetPixels(halves);
  const Ref<RenderTexture> target = RenderTexture::Create(2, 1), wide = RenderTexture::Create(4, 1);
  target->Copy(*source);
  EXPECT_EQ(target->GetPixels().all, halves.all);
  // The middle of the first of four pixels lies at 0.25 pixels of the source, left of the middle
  // of its first pixel. Blending there would mix in blue from the far edge if the sides were
  // joined.
  wide->Copy(*target);
  EXPECT_EQ(wide->GetPixels().At(0, 0), halves.At(0, 0)) << "nothing of the other side";
  // Without blending, the four middles at 0.25, 0.75, 1.25 and 1.75 source pixels take the colour
  // they fall into: two the left one, two the blue.
  target->sampling.blends = false;
  wide->Copy(*target);
  EXPECT_THAT(wide->GetPixels().all, ElementsAre(halves.At(0, 0), halves.At(0, 0), Blue, Blue));
}

TEST_F(Copies, AreNotMadeWhileNobodyWantsPictures) {
  // With this off, a copy, a render by hand and a whole frame count no work and do not even call
  // the hooks.
  Pictures::Instance().areWanted = false;
  const Ref<RenderTexture> target = RenderTexture::Create(1, 1);
  const Ref<Lens> lens = eye->GetOwner().Add<Lens>();
  target->Copy(*Texture::Create(1, 1));
  eye->target = target;
  eye->RenderOnce();
  Step();
  EXPECT_TRUE(lens->calls.empty());
  EXPECT_EQ(Pictures::Instance().GetWork(), PictureWork());
}

TEST_F(Copies, OfImageStepsFollowEachOther) {
  Put(Everywhere, 2, {0.5f, 0.25f, 1});
  const Ref<Lens> first = eye->GetOwner().Add<Lens>(), failing = eye->GetOwner().Add<Lens>(),
                  off = eye->GetOwner().Add<Lens>(), last = eye->GetOwner().Add<Lens>();
  const Ref<Material> half = Tint({0.5f, 0.5f, 0.5f}), red = Tint(Red);
  // The 3 appears in the list as "tint 3"; a copy that names no number is listed with 0.
  first->step = [&](RenderTexture& source, RenderTexture& target) { target.Copy(source, half, 3); };
  failing->step = [](RenderTexture&, RenderTexture&) { throw Error("no glass"); };
  last->step = [&](RenderTexture& source, RenderTexture& target) { target.Copy(source, red); };
  off->SetEnabled(false);
  EXPECT_THAT(ListSteps(), ElementsAre("4 x 4: tint 3, _Color (0.5 0.5 0.5 1), _MainTex 4 x 4",
                                       "4 x 4: tint 0, _Color (1 0 0 1), _MainTex 4 x 4"));
  EXPECT_THAT(first->calls, ElementsAre("drawing", "drawn", "image"));
  EXPECT_TRUE(off->calls.empty());
  last->step = [&](RenderTexture& source, RenderTexture& target) {
    target.Copy(source, red);
    target.GetPixels();  // whoever looks at it changes nothing, either
  };
  // The thing's {0.5, 0.25, 1} is halved to {0.25, 0.125, 0.5}. The failing step hands that on,
  // and the red tint leaves {0.25, 0, 0}.
  EXPECT_THAT(TakePicture(), Each(Color{0.25f, 0, 0}));
  // The step that threw may not keep a temporary either.
  EXPECT_EQ(RenderTexture::CountTemporaries(), 0);
  // One line stems from ListSteps, the other from TakePicture.
  EXPECT_THAT(TakeLog(), test::Lines("no glass", "no glass"));
}

TEST_F(Copies, OfImageStepsBeginWithTheTargetIfTheCameraClearsNothing) {
  Put({-2, -2, 2, 4}, 2, Green);
  eye->target = RenderTexture::Create(4, 1);
  Pixels halves(4, 1, Red);
  halves.At(2, 0) = halves.At(3, 0) = Blue;
  eye->target->SetPixels(halves);
  eye->viewport = {0.5f, 0, 0.5f, 1};
  // The view is 2 by 1 pixels, but an aspect of 1 lets it see x from -2 to 2. The green square
  // from -2 to 0 thus fills just pixel 2, and pixel 3 still holds the blue of the target.
  eye->aspect = 1;
  eye->clear = CameraClear::Nothing;
  const Ref<Material> half = Tint({0.5f, 0.5f, 0.5f});
  eye->GetOwner().Add<Lens>()->step = [half](RenderTexture& source, RenderTexture& image) {
    image.Copy(source, half);
  };
  eye->RenderOnce();
  // The step halves the green and the old blue within the view, while the red outside of it stays
  // whole.
  EXPECT_THAT(eye->target->GetPixels().all, ElementsAre(Red, Red, Color{0, 0.5f, 0}, Color{0, 0, 0.5f}));
}

TEST_F(Copies, FillOnlyTheViewOfTheirCamera) {
  eye->background = Red;
  eye->viewport = {0.5f, 0, 0.5f, 1};
  const Ref<Lens> lens = eye->GetOwner().Add<Lens>();
  std::pair<int, int> size;
  // The step writes nothing, so the red in pixel 2 has to come from the picture before it. Half of
  // a screen of 4 by 4 gives a source of 2 by 4.
  lens->step = [&](RenderTexture& source, RenderTexture&) { size = {source.width, source.height}; };
  const std::vector<Color> picture = TakePicture();
  EXPECT_EQ(size, std::pair(2, 4));
  EXPECT_EQ(picture[1], Color::Black);
  EXPECT_EQ(picture[2], Red);
}

TEST_F(Copies, SquaresLieOverWhatTheCameraHasDrawn) {
  Put(Everywhere, 2, Red);
  const Ref<Lens> lens = eye->GetOwner().Add<Lens>();
  lens->square = Tint({0, 0, 1, 0.5f});
  eye->target = RenderTexture::Create(1, 1);
  eye->RenderOnce();
  EXPECT_THAT(eye->target->GetPixels().all, Each(Color{0.5f, 0, 0.5f}));
  EXPECT_THAT([&] { eye->DrawSquare(lens->square); }, Raises("has drawn nothing"));
}

TEST_F(Copies, ProjectorsDrawTheSolidThingsBeforeThemOnceMore) {
  constexpr Color White = Color::White, Both{0.5f, 0.5f, 1};
  Put({-2, -2, 4, 2}, 5, White);                         // before it
  Put({-2, 0, 4, 1}, 5, White)->GetOwner().SetLayer(3);  // ignored
  Put({-2, 1, 4, 1}, 9, White);                          // too far away
  const Ref<Projector> projector = SceneObject::Create("lantern")->Add<Projector>();
  projector->material = Tint({0, 0, 1, 0.5f});
  projector->material->SetRenderQueue(2500);
  projector->farPlane = 8;
  projector->isOrthographic = true;
  projector->ignoredLayers = Layers::Bit(3);
  // White half covered by blue gives Both in the two lower rows, which are eight pixels. The third
  // row is on the ignored layer, and the top row lies at 9, beyond the farPlane of 8.
  EXPECT_THAT(TakePicture(), ElementsAre(Both, Both, Both, Both, Both, Both, Both, Both, White, White, White,
                                         White, White, White, White, White));
  // With a replacement shader the projector adds nothing, and the things stay white.
  eye->replacementShader = Shader::Create("plain", {});
  EXPECT_THAT(TakePicture(), Each(White));
}
}  // namespace
}  // namespace platform
