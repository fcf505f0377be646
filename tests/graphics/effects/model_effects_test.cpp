// What pulses along the rim of a model, and what scrolls over it.

#include <numbers>

#include "graphics/effects/ground_marks.h"
#include "graphics/effects/material_test.h"
#include "graphics/effects/material_tween.h"
#include "graphics/effects/twinkle_rim.h"
#include "graphics/effects/uv_anim.h"
#include "support/allocations.h"
#include "support/near.h"

namespace graphics {
namespace {
using namespace platform;
using testing::IsEmpty;

constexpr float Pi = std::numbers::pi_v<float>;

class ModelEffects : public test::MaterialTest {
 protected:
  // Read anew each time, since an effect may have replaced the material that the test handed over.
  Ref<Material> OwnMaterial() const { return renderer->GetSharedMaterial(); }
  float Strength() const { return OwnMaterial()->GetFloat("_RimStrength"); }
};

TEST_F(ModelEffects, PulseAlongTheRim) {
  const Ref<Material> shared = MakeMaterial({"_RimStrength"});
  shared->SetFloat("_RimStrength", 0.25f);
  shared->SetColor("_RimColor", Color{0, 0, 1});
  renderer->SetSharedMaterial(shared);
  const Ref<TwinkleRim> rim = thing->Add<TwinkleRim>();
  // This frequency makes a full pulse last four seconds. Frames one second apart thus meet the top
  // at 2, the middle at 1.25, the bottom at 0.5, and the same way back.
  rim->_Frequency = Pi / 2;
  for (const float strength : {2.0f, 1.25f, 0.5f, 1.25f, 2.0f}) {
    Step(1);
    EXPECT_NEAR(Strength(), strength, 1e-4f);
  }
  rim->SetRimColor(Color{1, 0, 0});
  EXPECT_EQ(OwnMaterial()->GetColor("_RimColor"), (Color{1, 0, 0}));
  // Resetting brings back both the colour and the strength of the shared material, which had to
  // stay as it was for that.
  rim->ResetRim();
  EXPECT_EQ(OwnMaterial()->GetColor("_RimColor"), (Color{0, 0, 1}));
  EXPECT_EQ(Strength(), 0.25f);
  EXPECT_EQ(shared->GetColor("_RimColor"), (Color{0, 0, 1}));
}

TEST_F(ModelEffects, WaitForTheMaterialThatHasTheRim) {
  // Gives the renderer a new material whose shader has just this one number, then lets a frame
  // pass so that the rim can look at it.
  const auto use = [&](const char* shader, std::string property) {
    ShaderDescription description;
    description.floats.Set(property, 0);
    renderer->SetSharedMaterial(Material::Create(Shader::Create(shader, description)));
    Step();
  };
  const Ref<TwinkleRim> rim = thing->Add<TwinkleRim>();
  use("Quarn/Legacy Shaders/Transparent/Diffuse", "_Other");
  // Under this one shader the rim keeps waiting and writes nothing. Under another shader without
  // the property it switches itself off in the frame.
  EXPECT_TRUE(rim->IsEnabled());
  EXPECT_THAT(OwnMaterial()->ListStored(), IsEmpty());
  use("Boss", "_Other");
  EXPECT_FALSE(rim->IsEnabled());
  // Enabling checks the material at once, so the rim is off again before a frame has passed.
  rim->SetEnabled(true);
  EXPECT_FALSE(rim->IsEnabled());
  use("Monster", "_RimStrength");
  rim->SetEnabled(true);
  Step();
  EXPECT_GT(Strength(), 1);
}

TEST_F(ModelEffects, ScrollTheTexture) {
  const Ref<Material> shared = MakeMaterial({"_MainTex"});
  renderer->SetSharedMaterial(shared);
  const Ref<UVAnim> scroll = thing->Add<UVAnim>();
  scroll->speed = 20;
  const auto offsetAfter = [&](double seconds) {
    Step(seconds);
    return OwnMaterial()->GetTextureOffset("_MainTex");
  };
  scroll->Direction = {1, -0.5f};
  // The offset grows by speed times direction times seconds: 20 * 3 = 60 along x, and -0.5 of that
  // along y.
  EXPECT_EQ(offsetAfter(3), (Vector2{60, -30}));
  EXPECT_EQ(offsetAfter(1), (Vector2{80, -40}));  // too far
  // The offset starts over from zero before this second is added, giving 20 and not 100.
  EXPECT_EQ(offsetAfter(1), (Vector2{20, -10}));
  scroll->Direction = {0, 1};
  // A new direction goes on from the old offset, so y is -10 + 100 = 90. Passing 80 upwards along
  // y does not start it over.
  EXPECT_EQ(offsetAfter(5), (Vector2{20, 90}));  // never too far
  EXPECT_EQ(offsetAfter(1), (Vector2{20, 110}));
  EXPECT_EQ(shared->GetTextureOffset("_MainTex"), Vector2());
}

// With the other effects that run in each frame.
TEST_F(ModelEffects, AllocateNothingOnceTheyRun) {
  renderer->SetSharedMaterial(MakeMaterial({"_Alpha", "_RimStrength"}));
  thing->Add<TwinkleRim>();
  thing->Add<UVAnim>()->speed = 1;
  thing->Add<TweenMaterialAttr>()->IsLoop = true;
  thing->Add<CircleGradientViaScale>();
  thing->Add<SpotGradientViaParams>();
  // The first frames may allocate, for instance the materials of their own that effects make, so
  // they pass before the counting begins.
  Step(0.1, 2);
  EXPECT_EQ(test::CountAllocations([] { Step(0.1, 5); }), 0);
}
}  // namespace
}  // namespace graphics
