// A finger fills in the entry form of a tournament: a field, three boxes, a slider, a list, a long text with
// a link in it, and a box that brings the button to life. The script tournament.lua hears of all that.

#include "demo/chapters.h"
#include "demo/open_panel.h"
#include "lua/driver/lua_driver.h"
#include "platform/controls/dropdown.h"
#include "platform/controls/input_field.h"
#include "platform/controls/scroll_rect.h"
#include "platform/controls/slider.h"
#include "platform/controls/toggle.h"
#include "platform/input/keyboard.h"
#include "platform/scene/scene.h"
#include "platform/text/rich_label.h"
#include "ui/controls/button_wrapper.h"
#include "ui/controls/sort_ordered_render_agent.h"

namespace demo {
namespace {
using namespace platform;

std::string_view OpenForm(Tour& tour) {
  LuaDriver::Instance()->DoString("require('tournament').Open()");
  // The glow is awaited because TellOrder looks it up.
  tour.StepUntil("the panel and its glow", [] { return bool(Scenes::Find("Shine(Clone)")); });
  tour.Step(2);  // until all are drawn in their order
  // The name is given without the "(Clone)" that the panel bears in the scene.
  return "Panel_Tournament";
}

// What has a number is drawn over all that has a lower one.
void TellOrder(OpenPanel& form) {
  const auto orderOf = [&](std::string_view name) {
    const Ref<SceneObject> object = Scenes::Find(name);
    Tour::Expect(name, bool(object));
    const int32_t order = object->Get<SortOrderedRenderAgent>()->order;
    form.tour.Tell("  {} {}", order, name);
    return order;
  };
  form.tour.Tell("The draw order, from below:");
  // The three are declared one after another, and each call also tells its line, so the lines are
  // sure to come in this order.
  const int32_t panel = orderOf("Panel_Tournament(Clone)"), glow = orderOf("Shine(Clone)"),
                button = orderOf("Container_Enter");
  Tour::Expect("a glow over the window and under the button", panel < glow && glow < button);
}

void EnterName(OpenPanel& form) {
  form.Tap("Window/Input_Name");
  // These are 16 characters, and the field takes 14, so both exclamation marks must be dropped.
  // The tap before has given the field the keyboard.
  Keyboard::Instance().Type("Ann the Archer!!");
  form.tour.Step();
  const std::string& name = form.Control<InputField>("Window/Input_Name").GetText();
  Tour::Expect("a name of at most 14 letters", name == "Ann the Archer");
}

void ChooseWeaponAndStake(OpenPanel& form) {
  form.Tap("Window/Container_Weapons/Toggle_Bow");
  const auto isOn = [&](const char* weapon) {
    return form.Control<Toggle>(fmt::format("Window/Container_Weapons/Toggle_{}", weapon)).IsOn();
  };
  // Only the bow was tapped. That the others are off shows that the three boxes act as one group.
  Tour::Expect("one weapon", isOn("Bow") && !isOn("Sword") && !isOn("Staff"));
  // Places are fractions of the part's size: from the middle of its left edge to its centre.
  form.Pull(form.Part("Window/Slider_Stake/Way"), {0, 0.5f}, {0.5f, 0.5f});
  const float coins = form.Control<Slider>("Window/Slider_Stake").GetValue();
  form.tour.Tell("The slider stands at {} coins.", coins);
  // Compared without a tolerance, so the slider has to come to rest on exactly this number.
  Tour::Expect("half of the way", coins == 55);
}

void ChooseHorse(OpenPanel& form) {
  form.Tap("Window/Dropdown_Horse");
  form.tour.TakePicture("horses");
  // The list is an object of its own, looked up in the scene and not within the panel, and it is
  // there only once the field was tapped.
  const Ref<SceneObject> list = Scenes::Find("Dropdown List");
  Tour::Expect("an open list", bool(list));
  const std::vector<Ref<Toggle>> horses = list->GetAllInChildren<Toggle>();
  // The size is checked before the second entry is used. Both the entries here and the dropdown's
  // value count from 0, so the second horse is 1.
  Tour::Expect("three horses", horses.size() == 3);
  form.Tap(horses[1]->GetOwner());
  Tour::Expect("the second horse", form.Control<Dropdown>("Window/Dropdown_Horse").GetValue() == 1);
}

// A pixel of a link that one sees.
Vector2 FindLink(const OpenPanel& form, const RichLabel& text, SceneObject& view) {
  constexpr int Tries = 25;  // along each side
  for (int i = 0; i < Tries * Tries; ++i) {
    // The view is laid out as 25 by 25 cells, and the centre of each is tried, row by row. For i =
    // 30 that is column 5 and row 1, hence (5.5, 1.5) / 25 = (0.22, 0.06). Searching the view and
    // not the whole text leaves out links that are scrolled out of sight.
    const Vector2 pixel = form.PixelOf(view, Vector2{i % Tries + 0.5f, i / Tries + 0.5f} / Tries);
    if (text.FindLink(pixel, form.camera) >= 0) return pixel;
  }
  throw Error("there is no link in sight");
}

void ReadRules(OpenPanel& form) {
  const auto& scroll = form.Control<ScrollRect>("Window/Scroll_Rules");
  SceneObject& view = form.Part("Window/Scroll_Rules/View");
  // The finger moves up by half of the view's height, which takes the text along. The 30 frames
  // after it let the text come to rest, so that the link is still under the pixel found below.
  form.Pull(view, {0.5f, 0.2f}, {0.5f, 0.7f});
  form.tour.Step(30);
  const float place = scroll.GetNormalizedPosition().y;
  // The position runs from 1 at the top to 0 at the end, so 0.6 is told as 40 %.
  form.tour.Tell("The rules stand at {:.0f} % of their way.", (1 - place) * 100);
  Tour::Expect("rules that have moved, but not to their end", place > 0 && place < 0.9f);

  const auto& rules = form.Control<RichLabel>("Window/Scroll_Rules/View/Text");
  // Tapped by pixel, since a link is a stretch of the text and not a part with a name.
  form.hand.Tap(OpenPanel::Finger, FindLink(form, rules, view));
  form.tour.ExpectLine("He asks for the book");
}

void Ride(OpenPanel& form) {
  const auto& button = form.Control<ButtonWrapper>("Container_Enter/Button_Enter");
  form.Tap("Container_Enter/Button_Enter");
  // The button is tapped while locked, before the box is ticked, and must stay so.
  Tour::Expect("a locked button", !button.IsInteractable());
  form.tour.TakePicture("locked");
  form.Tap("Window/Toggle_Known");
  Tour::Expect("a live button", button.IsInteractable());
  form.tour.Step(10);
  form.tour.TakePicture("live");

  // Press and lift are apart here, unlike in a tap, because the button is larger only while the
  // finger rests on it.
  form.hand.Press(OpenPanel::Finger, form.PixelOf(button.GetOwner()));
  form.tour.Step(6);
  Tour::Expect("a larger button", button.GetTransform().GetLocalScale().x > 1.05f);
  form.tour.TakePicture("pressed");
  form.hand.Lift(OpenPanel::Finger);
  form.tour.Step(30);
  // The name and the weapon come from EnterName and ChooseWeaponAndStake, so this line also proves
  // that the script has heard of both.
  form.tour.ExpectLine("Ann the Archer rides with the bow.");
  Tour::Expect("its usual size", button.GetTransform().GetLocalScale().x < 1.01f);
}
}  // namespace

// OpenForm runs before the OpenPanel is made, as it gives the panel's name. Ride comes last
// because it sends off what the steps before have filled in.
void PlayPanel(Tour& tour) {
  tour.ShowOnly({"Tournament:"});
  PlayOverCamp(tour, [&] {
    OpenPanel form(tour, OpenForm(tour));
    TellOrder(form);
    EnterName(form);
    ChooseWeaponAndStake(form);
    ChooseHorse(form);
    ReadRules(form);
    Ride(form);
  });
}
}  // namespace demo
