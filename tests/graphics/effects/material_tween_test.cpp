/*
 * Steps tweens through a fade-in and a fade-out and compares the values they leave in the property
 * block of a renderer, frame by frame. Progress is the time played divided by Duration, and the
 * four fade marks are fractions of it. The material itself must stay unchanged, so it is checked
 * apart from the block. Most curves here last two seconds and are read every half second, at 0,
 * 0.25, 0.5, 0.75 and 1.
 */
#include "graphics/effects/material_tween.h"

#include "graphics/effects/material_test.h"
#include "platform/render/particle_renderer.h"

namespace graphics {
namespace {
using namespace platform;

auto Are(const std::vector<float>& values) { return testing::Pointwise(testing::FloatNear(1e-5f), values); }

class MaterialTweens : public test::MaterialTest {
 protected:
  MaterialTweens() { renderer->SetSharedMaterial(material); }

  // The tweened value in each of the next frames, half a second apart.
  static std::vector<float> Watch(const Renderer& renderer, int frames) {
    std::vector<float> values;
    for (int frame = 0; frame < frames; ++frame) {
      Step(0.5);
      values.push_back(renderer.propertyBlock.GetFloat("_Alpha"));
    }
    return values;
  }

  const Ref<Material> material = MakeMaterial({"_Alpha"});
};

TEST_F(MaterialTweens, FadeInAndOutAgain) {
  using Tween = TweenMaterialAttr;
  // By default the fade-in ends at 0.3 and the fade-out begins at 0.7: a progress of 0.25 gives
  // 0.25 / 0.3 = 5/6, and 0.75 gives 0.25 / 0.3 again on the way down.
  const struct {
    const char* what;
    void (*configure)(Tween& tween);
    std::vector<float> values;
  } Cases[] = {
      {"by default", [](Tween&) {}, {0, 5 / 6.0f, 1, 5 / 6.0f, 0, 0, 0}},
      {"between other values",
       [](Tween& tween) {
         tween.FadeInBegin = 0.5f;
         tween.FadeInEnd = tween.FadeOutBegin = 0.75f;
         tween.FadeInBeginValue = 3;
         tween.FadeInEndValue = tween.FadeOutBeginValue = 7;
         tween.FadeOutEndValue = 5;
       },
       {3, 3, 3, 7, 5, 5}},
      {"late", [](Tween& tween) { tween.StartDelay = 1; }, {0, 0, 5 / 6.0f, 1, 5 / 6.0f, 0, 0}},
      {"again and again, from where it ended",
       [](Tween& tween) {
         // At 0.75 the fade-out has gone 0.05 of its 0.3, so the value is 1 + 3 / 6 = 1.5. The
         // next round takes a frame of its own to begin, and holds the 4 where the last one ended
         // until its fade-in.
         tween.IsLoop = true;
         tween.FadeInBegin = 0.25f;
         tween.FadeInEnd = 0.5f;
         tween.FadeOutEndValue = 4;
       },
       {0, 0, 1, 1.5f, 4, 4, 4, 1}},
      {"at once",
       [](Tween& tween) {
         tween.Duration = 0;
         tween.FadeOutEndValue = 4;
       },
       {0, 4, 4}},
      {"not without a length",
       [](Tween& tween) {
         tween.FadeInEnd = tween.FadeOutBegin = tween.FadeOutEnd = 0;
         tween.FadeInBeginValue = 2;
       },
       {2, 2, 2}},
  };
  for (const auto& [what, configure, values] : Cases) {
    SCOPED_TRACE(what);
    const Ref<Tween> tween = thing->Add<Tween>();
    tween->Duration = 2;
    configure(*tween);
    EXPECT_THAT(Watch(*renderer, static_cast<int>(values.size())), Are(values));
    // The next case must not share the property with this tween.
    DestroyNow(tween);
  }
  EXPECT_EQ(renderer->GetSharedMaterial(), material);
  EXPECT_FALSE(material->IsStored("_Alpha"));
}

TEST_F(MaterialTweens, PlayWheneverTheyAreEnabledButWaitOnlyOnce) {
  const Ref<TweenMaterialAttr> tween = thing->Add<TweenMaterialAttr>();
  tween->Duration = 2;
  tween->StartDelay = 1;
  EXPECT_EQ(Watch(*renderer, 4).back(), 1);
  thing->SetActive(false);
  thing->SetActive(true);
  // Enabling writes the first value at once, without a frame. The next frame is therefore already
  // at 0.25, and the delay is not waited for again.
  EXPECT_EQ(renderer->propertyBlock.GetFloat("_Alpha"), 0);
  EXPECT_THAT(Watch(*renderer, 2), Are({5 / 6.0f, 1}));
}

TEST_F(MaterialTweens, LeaveAMaterialAloneThatLacksTheProperty) {
  const Ref<TweenMaterialAttr> tween = thing->Add<TweenMaterialAttr>();
  tween->TargetProp = "_Other";
  Step();
  thing->SetActive(false);
  thing->SetActive(true);
  Step();
  EXPECT_THAT(renderer->propertyBlock.ListStored(), testing::IsEmpty());
}

TEST_F(MaterialTweens, BeginOnceTheMaterialIsThere) {
  renderer->SetSharedMaterial(MakeMaterial({}));
  thing->Add<TweenMaterialAttr>()->Duration = 2;
  // These frames add up to 2.5 seconds, longer than the tween, yet none of it counts: the curve
  // starts from its beginning when a material with the property arrives.
  EXPECT_THAT(Watch(*renderer, 5), Are({0, 0, 0, 0, 0}));
  renderer->SetSharedMaterial(material);
  EXPECT_THAT(Watch(*renderer, 3), Are({0, 5 / 6.0f, 1}));
}

TEST_F(MaterialTweens, MixColours) {
  const Ref<TweenMaterialColor> tween = thing->Add<TweenMaterialColor>();
  tween->Duration = 2;
  tween->FadeInEnd = 0.5f;
  tween->FadeInBeginValue = {1, 0.5f, 0, 0};
  tween->FadeInEndValue = {0, 0.5f, 2, 1};
  // The first frame is at 0 and the second at 0.25, halfway to FadeInEnd. Each channel is mixed by
  // itself and may pass 1.
  Step(0.5, 2);
  EXPECT_EQ(renderer->propertyBlock.GetColor("_Alpha"), (Color{0.5f, 0.5f, 1, 0.5f}));
}

TEST_F(MaterialTweens, LastAsLongAsAParticle) {
  const Ref<ParticleRenderer> particles = thing->Add<ParticleRenderer>();
  particles->SetSharedMaterial(material);
  particles->startDelay = 0.5f;
  particles->lifetime = 2;
  particles->loops = true;
  // Delay, length and looping come from the particles, as nothing is set on the tween. It also
  // picks their renderer rather than the mesh renderer on the same object, whose block stays
  // empty.
  thing->Add<TweenParticleAttr>();
  EXPECT_THAT(Watch(*particles, 7), Are({0, 5 / 6.0f, 1, 5 / 6.0f, 0, 0, 5 / 6.0f}));
  EXPECT_THAT(renderer->propertyBlock.ListStored(), testing::IsEmpty());
}
}  // namespace
}  // namespace graphics
