// Random changes from inside all that a picture calls and from the ends of plays. Each picture gives back
// what it has borrowed, and once all plays have ended the screen is as it was.

#include "graphics/post/post_effect_quality.h"
#include "graphics/post/post_effects_test.h"
#include "platform/picture/copies.h"
#include "platform/render/render_texture.h"
#include "platform/scene/scene.h"
#include "resource/reskin/vest_post_effect.h"
#include "support/chance.h"

namespace graphics {
namespace {
using namespace platform;
using test::Below, test::OneIn;

float Any(int end) { return static_cast<float>(Below(end)); }

// Lies beside the effects of a camera, and takes part as they do.
struct Meddler : Component {
  void OnDrawing() override { react(nullptr); }
  void OnDrawn() override {
    if (OneIn(3)) Camera::Rendering()->DrawSquare(nullptr);
    react(nullptr);
  }
  void OnImage(RenderTexture& source, RenderTexture& target) override {
    if (OneIn(2)) target.Copy(source);
    if (OneIn(4)) target.GetPixels();
    react(OneIn(2) ? source : target);
  }

  static inline std::function<void(Ref<RenderTexture> atWork)> react;
};

class RandomPictures : public PostEffectsTest {
 protected:
  RandomPictures() {
    Meddler::react = [this](Ref<RenderTexture> atWork) {
      Meddle();
      if (OneIn(20)) DestroyNow(atWork);
    };
  }
  void Play();

 private:
  using Deed = std::function<void(Camera& camera)>;

  Camera& AnyCamera();
  void Meddle();

  const platform::Action<> meddle = platform::Action<>::Unowned([this] { Meddle(); });
  const std::vector<Deed> deeds{
      [&](Camera& eye) { effects.PlayScreenWhite(eye, Any(2), 0, Any(5) / 10, meddle, OneIn(2)); },
      [&](Camera& eye) {
        const ScreenWhiteParameter black{Color::Black, 1};
        effects.PlayScreenWhite(eye, nullptr, &black, Any(5) / 10, meddle, true);
      },
      [&](Camera& eye) { effects.PlayRadialBlur(eye, {}, {}, Any(5) / 10, meddle, true); },
      [&](Camera& eye) { effects.PlayScreenDark(eye, 0, 1, Any(5) / 10, meddle, true); },
      [&](Camera& eye) { effects.PlayScreenFog(eye, {}, {}, Any(5) / 10, meddle, true); },
      [&](Camera& eye) { effects.SetBloomEnabled(eye, OneIn(2)); },
      [&](Camera& eye) { effects.SetPostEffectEnabled(eye, OneIn(2)); },
      [&](Camera& eye) { effects.SetScreenWhiteEnabled(eye, false); },
      [](Camera&) { PostEffectQuality::SetQualityLevel(PostEffectQuality::Quality{Below(3)}); },
      [](Camera& eye) { eye.target = OneIn(2) ? RenderTexture::Create(2, 2) : nullptr; },
      [](Camera& eye) { DestroyNow(eye.target); },
      [](Camera& eye) { eye.clear = CameraClear{Below(4)}; },
      [](Camera& eye) { eye.viewport.width = Any(3) / 2; },
      [](Camera& eye) { eye.SetEnabled(OneIn(2)); },
      [](Camera& eye) { eye.RenderOnce(); },
      [](Camera& eye) { OneIn(2) ? Destroy(eye.GetOwner()) : DestroyNow(eye.GetOwner()); },
      [](Camera& eye) { OneIn(2) ? Destroy(eye) : DestroyNow(eye); },
      [](Camera& eye) { DestroyNow(eye.GetOwner().Get<PostEffect>()); },
      [](Camera& eye) { eye.GetOwner().GetOrAdd<VestPostEffect>()->ResetMaterialProperties({}); },
      [](Camera& eye) { DestroyNow(eye.GetOwner().Get<VestPostEffect>()); },
  };
  static constexpr int DeepEnough = 4;
  int depth = 0;  // of changes inside changes
};

Camera& RandomPictures::AnyCamera() {
  std::vector<Ref<Camera>> cameras = Scenes::FindAll<Camera>();
  std::erase_if(cameras, [](const Ref<Camera>& camera) { return !camera->GetOwner().Get<Meddler>(); });
  if (cameras.size() > 2) return *cameras[Below(cameras.size())];
  const Ref<Camera> camera = SceneObject::Create("eye")->Add<Camera>();
  effects.InitAll(*camera);
  camera->GetOwner().Add<Meddler>();
  return *camera;
}

void RandomPictures::Meddle() {
  if (depth == DeepEnough || !OneIn(3)) return;
  ++depth;
  deeds[Below(deeds.size())](AnyCamera());
  --depth;
}

void RandomPictures::Play() {
  for (int frame = 0; frame < 100; ++frame) {
    for (int change = 0; change < 3; ++change) Meddle();
    if (OneIn(2)) Step();
    TakePicture();
    EXPECT_EQ(RenderTexture::CountTemporaries(), 0);
  }
  depth = DeepEnough;  // from now on nobody meddles
  Step(FrameSeconds, 10);
  for (const Ref<Meddler>& meddler : Scenes::FindAll<Meddler>()) DestroyNow(meddler);
  for (const Ref<VestPostEffect>& filter : Scenes::FindAll<VestPostEffect>()) DestroyNow(filter);
  PostEffectQuality::SetQualityLevel(PostEffectQuality::Quality::Low);  // without bloom
  Step();
  for (const CopyStep& copy : ListCopies(Pass::OfScreen(), 4, 4)) ADD_FAILURE() << copy.ToText();
  depth = 0;
  for (const Ref<SceneObject>& object : Scenes::Active().GetRoots()) DestroyNow(object);
}

TEST_F(RandomPictures, LeaveTheScreenAsItWas) {
  test::PlaySeeds("PICTURE_ROUNDS", 20, [this](int seed) {
    Random::Engine().Seed(seed);
    Play();
  });
}
}  // namespace
}  // namespace graphics
