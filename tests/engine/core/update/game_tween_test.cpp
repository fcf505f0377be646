#include "engine/core/update/game_tween_utils.h"
#include "platform/core/clock.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene.h"
#include "platform/scene/scene_object.h"
#include "support/game_test.h"
#include "support/near.h"

namespace {
using namespace platform;
using enum GameTweenType;
using test::IsNear;

class GameTweenTest : public test::GameTest {
 protected:
  static constexpr char BaseColor[] = "_BaseColor", InnerAlpha[] = "_InternalAlpha";
  static constexpr Color Tint{0.1f, 0.2f, 0.3f, 0.4f};

  GameTweenTest() {
    SetAlphas(*shared, {1, 0.6f});
    Step(0);
  }

  static void SetAlphas(Material& material, Vector2 alphas) {
    material.SetColor(BaseColor, {1, 1, 1, alphas.x});
    material.SetFloat(InnerAlpha, alphas.y);
  }
  static Vector2 Alphas(Ref<Material> material) {
    return {material->GetColor(BaseColor).a, material->GetFloat(InnerAlpha)};
  }

  // Makes an object, and gives the material that it draws with.
  Ref<Material> Fade(float target, float delay, float seconds, GameTweenType type = SUB) {
    const auto renderer = SceneObject::Create("ring")->Add<MeshRenderer>();
    renderer->SetSharedMaterial(shared);
    fades.AddTween(renderer->GetOwner(), target, delay, seconds, Tint, type);
    return renderer->GetSharedMaterial();
  }

  GameTweenUtils& fades = GameTweenUtils::instance();
  const Ref<Material> shared = Material::Create(Shader::Create("plain", {}));
};

TEST_F(GameTweenTest, FadesOneObjectInThirtyFramesASecondHoweverLongTheyAre) {
  const auto material = Fade(0, 0, 1);
  Step(5, 15);
  EXPECT_THAT(material->GetColor(BaseColor), IsNear(Color{Tint.r, Tint.g, Tint.b, 0.5f}));
  Step(0.001, 14);
  EXPECT_THAT(Alphas(material), IsNear(Vector2{1, 0.6f} / 30));
  Step();
  EXPECT_EQ(material->GetColor(BaseColor).a, 0);
  EXPECT_EQ(material->GetFloat(InnerAlpha), 0);
  EXPECT_EQ(shared->GetColor(BaseColor), Color::White);

  SetAlphas(*material, {1, 1});
  Step();
  EXPECT_THAT(Alphas(material), IsNear(Vector2{1, 1}));
}

TEST_F(GameTweenTest, TheFirstStep) {
  const struct {
    const char* name;
    Vector2 from;
    float delay, seconds;
    GameTweenType type;
    Vector2 to;
  } cases[] = {
      {"a negative delay", {0.8f, 1.1f}, -3, 0.1f, SUB, {0.7f, 0.9f}},
      {"up, with the inner alpha beyond the target", {0.2f, 0.8f}, 0, 0.1f, ADD, {0.3f, 0.9f}},
      {"at the target", {0.5f, 1}, 0, 1, SUB, {0.5f, 0.5f}},
      {"beyond the target", {0.9f, 0}, 0, 1, ADD, {0.5f, 0.5f}},
      {"no time", {1, 1}, 0, 0, SUB, {0.5f, 0.5f}},
      {"no time and no way", {0.5f, 1}, 0, 0, SUB, {0.5f, 0.5f}},
      {"negative time", {0, 0}, 0, -1, ADD, {0.5f, 0.5f}},
      {"no direction", {1, 1}, 0, 1, GameTweenType{2}, {1, 1}},
  };
  for (const auto& [name, from, delay, seconds, type, to] : cases) {
    SetAlphas(*shared, from);
    const auto material = Fade(0.5f, delay, seconds, type);
    Step();
    EXPECT_THAT(Alphas(material), IsNear(to)) << name;
    Step(FrameSeconds, 5);
  }
}

TEST_F(GameTweenTest, APauseHoldsUpTheDelayButNoRunningFade) {
  const auto running = Fade(0, 0, 1), waiting = Fade(0, 0.5f, 1);
  Step(0.1, 4);
  Clock::SetTimeScale(0);
  Step(0.1, 11);
  EXPECT_NEAR(Alphas(running).x, 0.5f, 1e-5);
  EXPECT_EQ(waiting->GetColor(BaseColor), Color::White);

  Clock::SetTimeScale(1);
  Step(0.001, 3);
  EXPECT_NEAR(Alphas(waiting).x, 0.9f, 1e-5);
}

TEST_F(GameTweenTest, GoesOnFromWhatAnotherHasWritten) {
  const auto material = Fade(0, 0, 1);
  Step();
  SetAlphas(*material, {0.5f, 0.5f});
  Step(FrameSeconds, 3);
  EXPECT_THAT(Alphas(material), IsNear(Vector2{0.4f, 0.44f}));
}

TEST_F(GameTweenTest, TheFadeBehindAnEndedOneSitsOutAFrame) {
  Fade(0, 0, 0);
  const auto next = Fade(0, 0, 1), last = Fade(0, 0, 1);
  Step(FrameSeconds, 3);
  EXPECT_NEAR(Alphas(next).x, 28 / 30.0, 1e-5);
  EXPECT_NEAR(Alphas(last).x, 27 / 30.0, 1e-5);
}

TEST_F(GameTweenTest, AFadeIsDroppedWithItsObjectOrMaterial) {
  SceneObject::Create("first")->Add<MeshRenderer>();  // with it comes what watches them all
  const size_t before = Object::Count();
  Fade(0, 1, 9);
  Destroy(Scenes::Find("ring"));
  Step(FrameSeconds, 20);
  EXPECT_EQ(Object::Count(), before);

  const auto material = Fade(0, 0, 9);
  Step();
  const size_t whileRunning = Object::Count();
  DestroyNow(material);
  Step();
  EXPECT_EQ(Object::Count(), whileRunning - 2);
}

TEST_F(GameTweenTest, RefusesAnObjectWithoutAMaterial) {
  const auto object = SceneObject::Create("bare");
  const auto fade = [&] { fades.AddTween(*object, 0, 0, 1, Tint, SUB); };
  EXPECT_THAT(fade, test::Raises("\"bare\" has no material"));
  object->Add<MeshRenderer>();
  EXPECT_THAT(fade, test::Raises("\"bare\" has no material"));
}
}  // namespace
