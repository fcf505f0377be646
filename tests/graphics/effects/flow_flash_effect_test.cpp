/*
 * Checks how FlowFlashEffect writes its settings, keywords and turning matrices into materials.
 * The first fixture hands the effect one material: Show passes the settings, EnableEffect switches
 * the keyword, and steps of the game clock turn the flashes. The second fixture puts the effect on
 * a template and looks at a copy, where it has to find the materials of the renderer by itself,
 * which it does in the editor alone. There it also checks its times, logs what is wrong and turns
 * itself off.
 */
#include "graphics/effects/flow_flash_effect.h"

#include "foundation/text/a10001.h"
#include "platform/core/clock.h"
#include "platform/core/device.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene_object.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/world_test.h"

namespace graphics {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

// An effect that drives one material.
class FlowFlashes : public test::WorldTest {
 protected:
  FlowFlashes() {
    a10001::LoadLocal();
    effect->SetMaterials({material});
  }
  ~FlowFlashes() override { DestroyNow(material); }

  // Steps by what is missing to that time, so the times of a test must ascend.
  static void StepTo(double time) { Step(time - Clock::GameTime()); }

  // Compares where the matrix sends the forward direction, not the angles, so -90 and 270 degrees
  // count as equal.
  void ExpectTurn(const char* matrix, float degrees) const {
    const Vector3 ahead = material->GetMatrix(matrix).TransformDirection(Vector3::Forward);
    EXPECT_THAT(ahead, test::IsWithin(1e-4f, Quaternion::AngleAxis(degrees, Vector3::Up) * Vector3::Forward))
        << matrix;
  }

  const Ref<Material> material = Material::Create(Shader::Find("Model"));
  const Ref<FlowFlashEffect> effect = SceneObject::Create("sword")->Add<FlowFlashEffect>();
};

TEST_F(FlowFlashes, ReachTheMaterialAtOnce) {
  const Ref<Texture> pattern = Texture::Create(1, 1), sky = Texture::Create(1, 1, TextureKind::Cube);
  const Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};
  effect->Show({.FlowTex = pattern,
                .FlowColor = red,
                .FlowSpeed = {1, 2},
                .FlashCubeTex = sky,
                .FlashColor = green,
                .FlashStrength = 3,
                .FlashColor2 = blue,
                .FlashStrength2 = 4});
  EXPECT_EQ(material->GetTexture("_FlowTex"), pattern);
  EXPECT_EQ(material->GetTexture("_FlashCubeTex"), sky);
  for (const auto& [name, color] :
       {std::pair{"_FlowColor", red}, {"_FlashColor", green}, {"_FlashColor2", blue}})
    EXPECT_EQ(material->GetColor(name), color) << name;
  for (const auto& [name, number] :
       {std::pair{"_FlowSpeedX", 1}, {"_FlowSpeedY", 2}, {"_FlashStrength", 3}, {"_FlashStrength2", 4}})
    EXPECT_EQ(material->GetFloat(name), number) << name;
  // Settings without a texture must not clear the one that the material has.
  effect->Show({});
  EXPECT_EQ(material->GetTexture("_FlowTex"), pattern) << "a material may bring its own";
  DestroyNow(pattern);
  DestroyNow(sky);
}

TEST_F(FlowFlashes, SwitchOneKeywordOrNone) {
  const auto show = [&](bool hasSecond, bool isOn) {
    effect->Show({.UseLayer2 = hasSecond});
    effect->EnableEffect(isOn);
    return material->keywords.ListOn();
  };
  // The cases run on one material, so a switch to two layers must also take the first keyword off
  // again. ElementsAre would show a leftover.
  EXPECT_THAT(show(false, true), ElementsAre("_FLOW_FLASH_ON"));
  EXPECT_THAT(show(true, true), ElementsAre("_FLOW_FLASH2_ON"));
  EXPECT_THAT(show(true, false), IsEmpty());
  EXPECT_THAT(show(false, false), IsEmpty());
}

// As no camera draws meanwhile, the second one begins on the other side.
TEST_F(FlowFlashes, GoRoundWithTheGameClock) {
  // A whole number of rounds of 3 seconds and of cycles of 12, so 9.1875 seconds later everything
  // stands as at 9.1875.
  constexpr double Days = 3 * 24 * 60 * 60;
  constexpr struct {
    double time;
    // A round takes 3 seconds, which is 120 degrees a second: 0.75 gives 90, and 8.875 gives 1065,
    // which is 15 short of three full turns.
    float first;  // degrees
    // Counted from the start of the second flash at 9, at 480 degrees a second: 0.1875 * 480 = 90.
    // At 9.75 the turn is full, and the -90 at 9.9375 fits a way back from there, 360 - 90 = 270.
    float second;
    // The second flash has its strength from 9 on, and no longer at 10.5. It returns with each
    // cycle of 12 seconds: 21.1875 is 12 + 9.1875.
    float strength;
  } Moments[] = {{0.75, 90, 0, 0},
                 {8.875, -15, 0, 0},
                 {9, 0, 0, 2},
                 {9.1875, 22.5f, 90, 2},
                 {9.5625, 67.5f, 270, 2},
                 {9.75, 90, 0, 2},
                 {9.9375, 112.5f, -90, 2},
                 {10.5, 180, 0, 0},
                 {21.1875, 22.5f, 90, 2},
                 {Days + 9.1875, 22.5f, 90, 2}};
  effect->Show({.FlashStrength = 0.5f, .UseLayer2 = true, .FlashStrength2 = 2});
  for (const auto& [time, first, second, strength] : Moments) {
    SCOPED_TRACE(time);
    StepTo(time);
    EXPECT_EQ(material->GetFloat("_FlashStrength"), 0.5f);
    EXPECT_EQ(material->GetFloat("_FlashStrength2"), strength);
    ExpectTurn("_FlashNormalRotM", first);
    // The 180 is the other side, on which the second flash begins.
    ExpectTurn("_FlashNormalRotM2", 180 + second);
  }
  effect->EnableEffect(false);
  Step();
  // Still 180 + 90 from the last moment: the step while the effect was off has not turned it.
  ExpectTurn("_FlashNormalRotM2", 270);
  effect->EnableEffect(true);
  // The effect is on again here, as its work in each frame is what must not allocate.
  EXPECT_EQ(test::CountAllocations([] { Step(); }), 0);
}

TEST_F(FlowFlashes, StandStillWithoutStrengthOrLength) {
  // No strength means nothing to turn, and a round of no length has no angle to compute. Both
  // matrices must then leave the direction alone.
  for (const FlowFlash& flash : {FlowFlash{.FlashStrength = 0}, FlowFlash{.RoundTime = 0}}) {
    effect->Show(flash);
    Step();
    ExpectTurn("_FlashNormalRotM", 0);
    ExpectTurn("_FlashNormalRotM2", 0);
  }
  // A cycle of no length has no moment for the second flash, so its strength stays 0.
  effect->Show({.UseLayer2 = true, .CycleTime = 0, .StartTime2 = 0});
  Step();
  EXPECT_EQ(material->GetFloat("_FlashStrength2"), 0);
}

// Of a template that brings an effect along.
class FlowFlashesOfModels : public test::WorldTest {
 protected:
  struct Made {
    std::vector<std::string> keywords;
    bool isEnabled;
  };
  static Made Make(const FlowFlash& flash) {
    a10001::LoadLocal();
    ShaderDescription description;
    description.textures = {"_FlashCubeTex"};
    const Ref<Shader> shader = Shader::FromDescription(description);
    const Ref<Material> material = Material::Create(shader);
    const Ref<SceneObject> model = SceneObject::CreateTemplate("sword");
    // The empty first slot must be passed over, and the material in the second one found.
    model->Add<MeshRenderer>()->SetSharedMaterials({nullptr, material});
    model->Add<FlowFlashEffect>()->Show(flash);
    const Ref<SceneObject> sword = SceneObject::Copy(*model);
    // The template's material must stay as it was. Keywords that are on in the copy therefore
    // belong to a material of its own.
    EXPECT_THAT(material->keywords.ListOn(), IsEmpty());
    // Read before the material and the shader are destroyed below.
    const Made made{sword->Get<MeshRenderer>()->GetSharedMaterials()[1]->keywords.ListOn(),
                    sword->Get<FlowFlashEffect>()->IsEnabled()};
    DestroyNow(model);
    DestroyNow(material);
    DestroyNow(shader);
    return made;
  }
};

TEST_F(FlowFlashesOfModels, TakeTheirMaterialsAndCheckTheirTimesInTheEditorAlone) {
  EXPECT_THAT(Make({}).keywords, IsEmpty());
  // The platform is an option of the client, so it takes a restart to count.
  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  Restart();
  EXPECT_THAT(Make({}).keywords, ElementsAre("_FLOW_FLASH_ON"));

  // The lines say that Cycle Time must be a whole multiple of Round Time, and that Start Time 2 +
  // Round Time 2 must not exceed Cycle Time.
  const std::string uneven = "Cycle Time必须为Round Time的整数倍！",
                    late = "Start Time 2 + Round Time 2不能大于Cycle Time！";
  // The first case is valid at its limits: 1.2 is three times 0.4 though not exactly so in floats,
  // and 0 + 1.2 just reaches the cycle. A round of 5 does not fit into 12, and a round of 0 is
  // reported as uneven too. In the last case both times are wrong, but without a second layer they
  // are not checked.
  const struct {
    FlowFlash flash;
    std::vector<std::string> errors;
  } Cases[] = {
      {{.RoundTime = 0.4f, .UseLayer2 = true, .CycleTime = 1.2f, .StartTime2 = 0, .RoundTime2 = 1.2f}, {}},
      {{.RoundTime = 5, .UseLayer2 = true}, {uneven}},
      {{.RoundTime = 0, .UseLayer2 = true}, {uneven}},
      {{.UseLayer2 = true, .StartTime2 = 11}, {late}},
      {{.RoundTime = 5, .UseLayer2 = true, .StartTime2 = 11}, {uneven, late}},
      {{.RoundTime = 5, .StartTime2 = 11}, {}}};
  for (const auto& [flash, errors] : Cases) {
    SCOPED_TRACE(testing::Message() << flash.RoundTime << ' ' << flash.StartTime2);
    // One wrong time is enough to leave the copy's effect disabled.
    EXPECT_EQ(Make(flash).isEnabled, errors.empty());
    EXPECT_EQ(TakeLog(), errors);
  }
}
}  // namespace
}  // namespace graphics
