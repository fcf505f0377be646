// A finger fills in the entry form of a tournament: a field, three boxes, a slider, a list, a long text with a
// link in it, and a box that brings the button to life. The script tournament.lua hears of most of that.

#include <algorithm>

#include "demo/chapters.h"
#include "demo/hand.h"
#include "demo/hero.h"
#include "demo/phone.h"
#include "demo/stage.h"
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

constexpr int Finger = 0;

class Form {
 public:
  explicit Form(Tour& tour) : tour(tour), hand(tour) {
    LuaDriver::Instance()->DoString("require('tournament').Open()");
    tour.StepUntil("the panel and its glow", [] { return Scenes::Find("Shine(Clone)"); });
    tour.Step(2);  // until all are drawn in their order
    panel = Scenes::Find("Panel_Tournament(Clone)");
    camera = Scenes::Find("UIRoot/UICamera")->Get<Camera>();
  }

  SceneObject& Part(std::string_view path) const {
    const Ref<SceneObject> part = panel->FindChild(path);
    Tour::Expect(path, bool(part));
    return *part;
  }
  template <class T> T& Control(std::string_view path) const { return *Part(path).Get<T>(); }

  // The pixel that shows this point of the object; each part runs from 0 to 1.
  Vector2 PixelOf(SceneObject& object, Vector2 point = {0.5f, 0.5f}) const {
    const Rect box = UiRect::Of(object).GetRect();
    const Vector2 place = box.Min() + Scale(point, box.Size());
    const Vector3 pixel =
        camera->WorldToScreen(object.GetTransform().ToWorldMatrix().TransformPoint({place.x, place.y, 0}));
    return {pixel.x, pixel.y};
  }
  void Tap(std::string_view path) { hand.Tap(Finger, PixelOf(Part(path))); }
  // Presses the object and pulls it so many pixels.
  void Pull(SceneObject& object, Vector2 way) {
    const Vector2 start = PixelOf(object);
    hand.Press(Finger, start);
    hand.Move({{Finger, start + way}}, 12);
    hand.Lift(Finger);
  }

  Tour& tour;
  Hand hand;
  Ref<SceneObject> panel;
  Ref<Camera> camera;
};

// What has a number is drawn over all that has a lower one.
void TellOrder(Form& form) {
  const auto orderOf = [&](std::string_view name) {
    const Ref<SceneObject> object = Scenes::Find(name);
    Tour::Expect(name, bool(object));
    const int32_t order = object->Get<SortOrderedRenderAgent>()->order;
    form.tour.Tell("  {} {}", order, name);
    return order;
  };
  form.tour.Tell("The draw order, from below:");
  const int32_t panel = orderOf("Panel_Tournament(Clone)"), glow = orderOf("Shine(Clone)"),
                button = orderOf("Container_Enter");
  Tour::Expect("a glow over the window and under the button", panel < glow && glow < button);
}

void EnterName(Form& form) {
  form.Tap("Window/Input_Name");
  Keyboard::Instance().Type("Ann of the Mill");
  form.tour.Step();
  const std::string& name = form.Control<InputField>("Window/Input_Name").GetText();
  Tour::Expect("a name, cut off after 14 letters", name == "Ann of the Mil");
  Keyboard::Instance().Press(Key::Backspace);
  Keyboard::Instance().Release(Key::Backspace);
  form.tour.Step();
}

void ChooseWeaponAndStake(Form& form) {
  form.Tap("Window/Container_Weapons/Toggle_Bow");
  const auto isOn = [&](const char* weapon) {
    return form.Control<Toggle>(fmt::format("Window/Container_Weapons/Toggle_{}", weapon)).IsOn();
  };
  Tour::Expect("one weapon", isOn("Bow") && !isOn("Sword") && !isOn("Staff"));
  form.Pull(form.Part("Window/Slider_Stake/Way/Handle"), {143, 0});
  const float coins = form.Control<Slider>("Window/Slider_Stake").GetValue();
  form.tour.Tell("The slider stands at {} coins.", coins);
  Tour::Expect("half of the way", coins == 55);
}

void ChooseHorse(Form& form) {
  form.Tap("Window/Dropdown_Horse");
  form.tour.TakePicture("horses");
  const Ref<SceneObject> list = Scenes::Find("Dropdown List");
  Tour::Expect("an open list", bool(list));
  const std::vector<Ref<Toggle>> horses = list->GetAllInChildren<Toggle>();
  Tour::Expect("three horses", horses.size() == 3);
  form.hand.Tap(Finger, form.PixelOf(horses[1]->GetOwner()));
  Tour::Expect("the second horse", form.Control<Dropdown>("Window/Dropdown_Horse").GetValue() == 1);
}

// Scripts don't hear where a text is touched.
void ReadRules(Form& form) {
  const auto& scroll = form.Control<ScrollRect>("Window/Scroll_Rules");
  form.Pull(form.Part("Window/Scroll_Rules/View"), {0, 90});
  form.tour.Step(30);
  const float place = scroll.GetNormalizedPosition().y;
  form.tour.Tell("The rules have moved to {:.0f} % of their height.", place * 100);
  Tour::Expect("rules in the middle", place > 0.1f && place < 0.9f);

  const auto& rules = form.Control<RichLabel>("Window/Scroll_Rules/View/Text");
  SceneObject& view = form.Part("Window/Scroll_Rules/View");
  for (float y = 1; y > 0; y -= 0.04f) {
    for (float x = 0; x < 1; x += 0.04f) {
      const Vector2 pixel = form.PixelOf(view, {x, y});
      const int32_t link = rules.FindLink(pixel, form.camera);
      if (link < 0) continue;
      form.hand.Tap(Finger, pixel);
      return form.tour.Tell("A finger taps the link \"{}\".", rules.GetLinks()[link].id);
    }
  }
  Tour::Expect("a link", false);
}

void Ride(Form& form) {
  const auto& button = form.Control<ButtonWrapper>("Container_Enter/Button_Enter");
  form.Tap("Container_Enter/Button_Enter");
  Tour::Expect("a locked button", !button.IsInteractable());
  form.tour.TakePicture("locked");
  form.Tap("Window/Toggle_Known");
  Tour::Expect("a live button", button.IsInteractable());
  form.tour.Step(10);
  form.tour.TakePicture("live");

  form.hand.Press(Finger, form.PixelOf(button.GetOwner()));
  form.tour.Step(6);
  Tour::Expect("a larger button", button.GetTransform().GetLocalScale().x > 1.05f);
  form.tour.TakePicture("pressed");
  form.hand.Lift(Finger);
  form.tour.Step(30);
  form.tour.ExpectLine("Ann of the Mi rides with the bow.");
  Tour::Expect("its usual size", button.GetTransform().GetLocalScale().x < 1.01f);
}
}  // namespace

void PlayPanel(Tour& tour) {
  tour.ShowOnly({"Tournament:"});
  Phone phone(tour);
  phone.StartPastTheBar();
  Stage stage(tour, Stage::Eye::OfGame);
  stage.LoadCamp();
  const Hero hero(tour, {2, 0, -9}, 0);
  Form form(tour);
  TellOrder(form);
  EnterName(form);
  ChooseWeaponAndStake(form);
  ChooseHorse(form);
  ReadRules(form);
  Ride(form);
  tour.Stop();
}
}  // namespace demo
