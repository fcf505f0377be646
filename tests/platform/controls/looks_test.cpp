/*
 * Checks how buttons and toggles look in their various states, by painting the interface and
 * reading back a single pixel. The screen is shrunk to that pixel and the panel lies over it, so
 * the topmost graphic decides its colour. Tests change a state through the mouse, fingers or
 * direct calls, let frames pass where a look needs time, and compare the colour. The last test
 * leaves pictures aside and counts the allocations of controls at rest.
 */
#include "platform/animation/animator.h"
#include "platform/controls/button.h"
#include "platform/controls/panel_test.h"
#include "platform/controls/slider.h"
#include "platform/controls/toggle.h"
#include "platform/core/display.h"
#include "platform/input/mouse.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "support/allocations.h"
#include "support/near.h"

namespace platform {
namespace {
constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

// A screen of one pixel, which the panel covers.
struct Looks : PanelTest {
  Looks() {
    Pictures::Instance().areWanted = true;
    Display::Instance().SetResolution(1, 1, true, 0);
    Step();
  }
  static Color Take() { return Paint({Pass::OfInterface()}, 1, 1).At(0, 0); }
  static Ref<Sprite> MakeSprite(Color color) {
    const Ref<Texture> texture = Texture::Create(1, 1);
    Pixels pixel(1, 1);
    pixel.At(0, 0) = color;
    texture->SetPixels(std::move(pixel));
    return Sprite::OfWhole(texture);
  }
  // One state and one trigger of the same name for each look, reachable from anywhere, so the
  // state's name tells which trigger was sent last.
  static Ref<AnimatorController> MakeController() {
    return AnimatorController::FromDescription(
        {"control",
         {{.name = "Normal"}, {.name = "Highlighted"}, {.name = "Pressed"}, {.name = "Disabled"}},
         {{"Normal", ParameterKind::Trigger},
          {"Highlighted", ParameterKind::Trigger},
          {"Pressed", ParameterKind::Trigger},
          {"Disabled", ParameterKind::Trigger}},
         {{{"Normal", "Highlighted", "Pressed", "Disabled"},
           {"any to Normal if Normal", "any to Highlighted if Highlighted", "any to Pressed if Pressed",
            "any to Disabled if Disabled"}}}});
  }

  const Ref<Image> image = panel.Add<Image>();
};

TEST_F(Looks, TellTheStateOfAControl) {
  const Ref<SceneObject> box = SceneObject::Create("box", panel);
  const Ref<Image> sign = box->Add<Image>();  // another graphic than that of the button
  const Ref<Button> button = panel.Add<Button>();
  const Ref<CanvasGroup> group = canvas->GetOwner().Add<CanvasGroup>();
  const Ref<Animator> animator = panel.Add<Animator>();
  animator->SetController(MakeController());
  button->SetGraphic(sign);
  sign->SetSprite(MakeSprite(Color::White));
  // No fade, so each look is complete after one frame. There is no sprite for the normal look; the
  // sign's own white one has to come back.
  button->transition = {
      .colors = {.normal = Color::White, .highlighted = Red, .pressed = Green, .disabled = Blue},
      .fadeSeconds = 0,
      .sprites = {.normal = nullptr,
                  .highlighted = MakeSprite(Red),
                  .pressed = MakeSprite(Green),
                  .disabled = MakeSprite(Blue)},
      .triggers = {"Normal", "Highlighted", "Pressed", "Disabled"}};
  Mouse& mouse = Mouse::Instance();
  struct Case {
    const char* what;
    std::function<void()> act;
    Color color;
    const char* animation;
  };
  // The cases form one sequence. The left button stays down from "pressed" to "released", so
  // unlocking in between returns to the pressed look, and after the release the mouse is still
  // over the button. A button that is switched off looks normal even though it is locked.
  const Case cases[] = {
      {"at rest",
       [&] {
         button->interactable = true, mouse.MoveTo({-900, 0});
       },
       Color::White, "Normal"},
      {"pointed at",
       [&] {
         mouse.MoveTo({0.5f, 0.5f});
       },
       Red, "Highlighted"},
      {"pressed by the wrong button", [&] { mouse.Press(1); }, Red, "Highlighted"},
      {"pressed", [&] { mouse.Press(0); }, Green, "Pressed"},
      {"locked", [&] { button->interactable = false; }, Blue, "Disabled"},
      {"unlocked", [&] { button->interactable = true; }, Green, "Pressed"},
      {"released", [&] { mouse.Release(0); }, Red, "Highlighted"},
      {"with its group locked", [&] { group->interactable = false; }, Blue, "Disabled"},
      {"left",
       [&] {
         group->interactable = true, mouse.MoveTo({-900, 0});
       },
       Color::White, "Normal"},
      {"switched off, and locked", [&] { button->interactable = false, button->SetEnabled(false); },
       Color::White, "Normal"},
  };
  // The animation comes last, so the animator must still be in its first state throughout the
  // other two modes.
  for (const auto mode : {TransitionMode::Colors, TransitionMode::Sprites, TransitionMode::Animation}) {
    button->transition.mode = mode;
    // Switching the button off and on makes it take up the new mode; the previous pass also left
    // it off.
    button->SetEnabled(false);
    button->SetEnabled(true);
    for (const auto& [what, act, color, animation] : cases) {
      SCOPED_TRACE(fmt::format("{}, mode {}", what, static_cast<int>(mode)));
      act();
      Step();
      const bool isAnimated = mode == TransitionMode::Animation;
      EXPECT_EQ(Take(), isAnimated ? Color::White : color);
      EXPECT_EQ(animator->GetStateName(0), isAnimated ? animation : "Normal");
    }
  }
  // The tint must not be written into the graphic's own colour.
  EXPECT_EQ(sign->GetColor(), Color::White);
  EXPECT_EQ(button->GetGraphic(), sign);
}

TEST_F(Looks, LastAsLongAsTheFirstFinger) {
  const Ref<Button> button = panel.Add<Button>();
  button->transition.colors.pressed = Color::Black;
  button->transition.fadeSeconds = 0;
  // Both fingers rest on the button. Lifting the second leaves the look pressed; it ends with the
  // first.
  for (const int32_t finger : {0, 1}) Press(panel, {0.5f, 0.5f}, finger);
  Release(1);
  EXPECT_EQ(Take(), Color::Black);
  Release();
  EXPECT_EQ(Take(), Color::White);
}

TEST_F(Looks, FadeAsTheyAreSeen) {
  const Ref<Button> button = panel.Add<Button>();
  button->SetGraphic(image);  // as in each copy; it is tinted once all the same
  button->transition.colors.disabled = {0, 0, 0, 1};
  button->transition.fadeSeconds = 1;
  EXPECT_EQ(Take(), Color::White);
  button->interactable = false;
  Step(0.5f);
  // Half of the fade from 1 to 0. Tinting the image twice would give 0.5 * 0.5 = 0.25.
  EXPECT_NEAR(Take().r, 0.5f, 0.01f);
  button->interactable = true;
  Step(0.5f);
  // A new fade starts at 0.5 and takes a full second to 1, so half a second later it is at 0.75.
  EXPECT_NEAR(Take().r, 0.75f, 0.01f) << "back from where it was";
  button->interactable = false;
  Step(2);
  EXPECT_EQ(Take(), Color::Black) << "nobody has looked for long";
}

TEST_F(Looks, ShowTheMarkOfAToggleOnlyWhileItIsOn) {
  image->SetColor(Color::Black);
  const Ref<Image> tick = Cover("tick", panel).Add<Image>();
  const Ref<Toggle> toggle = panel.Add<Toggle>();
  toggle->SetMark(tick);
  // The copy lies over the panel and stays hidden until its turn, so the first checks see the
  // original alone.
  const Ref<SceneObject> copy = SceneObject::Copy(panel, canvas->GetOwner());
  copy->SetActive(false);
  EXPECT_EQ(Take(), Color::Black);
  toggle->SetOn(true);
  Step(0.05f);
  // The white mark is half faded in over black after 0.05 seconds.
  EXPECT_NEAR(Take().r, 0.5f, 0.01f);
  Step();
  EXPECT_EQ(Take(), Color::White);
  copy->SetActive(true);
  EXPECT_EQ(Take(), Color::Black) << "the copy lies over it, and is off";
  copy->Get<Toggle>()->fadesMark = false;
  // Without a fade the mark shows at once, with no frame in between. It is the copy's own mark
  // that appears, above the copy's black image.
  copy->Get<Toggle>()->SetOn(true);
  EXPECT_EQ(Take(), Color::White);
}

// One that sends triggers asks in each frame whether it is locked.
TEST_F(PanelTest, AtRestAllocatesNothing) {
  const Ref<Button> button = panel.Add<Button>();
  button->transition.mode = TransitionMode::Animation;
  // Names too long for the buffer inside a string, so copying one in a frame would count as an
  // allocation.
  button->transition.triggers = {"a trigger with a long name", "another one", "and one more", "the last one"};
  for (int i = 0; i < 20; ++i) {
    Cover("slider", panel).Add<Slider>();
    Cover("toggle", panel).Add<Toggle>();
  }
  button->SetEnabled(false);
  button->SetEnabled(true);  // from now on it knows the mode
  // Lets the work of the first frames finish before the count.
  Step(0.1f, 3);
  EXPECT_EQ(test::CountAllocations([] { Step(); }), 0u);
}
}  // namespace
}  // namespace platform
