// A finger goes shopping: it scrolls through a hundred goods, chooses one, looks at it from behind, and buys
// some as a gift. The scripts of the shop, from shop.lua on, hear of all that through the widgets of the
// panel.

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>

#include "demo/chapters.h"
#include "demo/open_panel.h"
#include "demo/sample.h"
#include "platform/input/keyboard.h"
#include "platform/math/scalar.h"
#include "platform/scene/scene.h"
#include "ui/lists/lua_ui_list.h"

namespace demo {
namespace {
using namespace platform;

constexpr const char* ListPath = "Window/Scroll_Goods/View/List";
constexpr const char* ViewPath = "Window/Scroll_Goods/View";

// Gives the name without the "(Clone)" that the object in the scene carries. The script only
// starts the opening, so the wait is needed before anything looks for the panel.
std::string_view OpenShop(Tour& tour) {
  RunScript("require('shop').Open()");
  tour.StepUntil("the shop", [] { return bool(Scenes::Find("Panel_Shop(Clone)")); });
  return "Panel_Shop";
}

// The list makes its rows over several frames. One count is taken before the loop and one after
// each step, so more than 5 counts mean that the filling took at least 5 steps.
void WatchListFill(OpenPanel& panel) {
  constexpr int Goods = 100;
  const auto& list = panel.Control<LuaUIList>(ListPath);
  // The braces make a vector with one element, the count at the start. Round brackets would make
  // that many zeros.
  std::vector<int> counts{list.GetCount()};
  while (list.IsCreating()) {
    panel.tour.Step();
    counts.push_back(list.GetCount());
  }
  panel.tour.Tell("The rows of the list, frame by frame: {}.", fmt::join(counts, ", "));
  Tour::Expect("some frames", counts.size() > 5);
  Tour::Expect("a hundred goods", list.GetCount() == Goods);
}

// The list asks a row for its data when it comes into view.
void TellAskedRows(const OpenPanel& panel) {
  const auto isAsked = [](const Ref<LuaUIListItem>& item) { return !item->IsDataDirty; };
  const std::vector<Ref<LuaUIListItem>>& items = panel.Control<LuaUIList>(ListPath).GetItems();
  // Points to the first row that has not been asked. If rows 0 to 6 have their data, the distance
  // from the start is 7, and the line tells "0 to 6".
  const auto end = std::ranges::find_if_not(items, isAsked);
  panel.tour.Tell("The rows 0 to {} have heard __refresh__().", end - items.begin() - 1);
  // The asked rows must be one block from row 0 on: at least one of them, and none behind the
  // first gap.
  Tour::Expect("no others", end != items.begin() && std::none_of(end, items.end(), isAsked));
}

// The rows are told before and after the scrolling, so that the two lines show how far the block
// has grown. The tap comes last, when the owl has been scrolled to.
void ChooseGood(OpenPanel& panel) {
  TellAskedRows(panel);
  for (int i = 0; i < 2; ++i) {
    panel.Pull(panel.Part(ViewPath), {0.5f, 0.2f}, {0.5f, 0.795f});
    panel.tour.Step(20);
  }
  TellAskedRows(panel);
  panel.Tap(panel.Entry(ListPath, "Cursed owl"));
  panel.tour.Step(10);
}

void TurnGood(OpenPanel& panel) {
  const Transform& turntable = panel.Part("Stage/Turntable").GetTransform();
  const float yaw = turntable.GetEulerAngles().y;
  panel.tour.TakePicture("front");
  panel.Pull(panel.Part("Window/Image_Ware"), {0.2f, 0.5f}, {0.47f, 0.5f});
  // Angles start again after a full turn, so the plain difference can be too large: from 20 to 210
  // degrees it is 190, which is a turn of 170 the other way.
  const float turn = std::abs(SignedDegrees(turntable.GetEulerAngles().y - yaw));
  panel.tour.Tell("The finger has turned the owl by {:.0f} degrees.", turn);
  Tour::Expect("its other side", turn > 150);
  panel.tour.TakePicture("back");
}

// What is filled in here comes back in the line that Buy() expects: half the way of the slider for
// the 5, and the name. The tap on the input field must come before the typing.
void FillIn(OpenPanel& panel) {
  panel.Pull(panel.Part("Window/Slider_Amount/Way"), {0, 0.5f}, {0.5f, 0.5f});
  panel.Tap("Window/Toggle_Gift");
  panel.Tap("Window/Input_Name");
  Keyboard::Instance().Type("Ann");
  panel.tour.Step();
  panel.tour.TakePicture("filled");
}

void Buy(OpenPanel& panel) {
  panel.Tap("Container_Buy/Button_Buy");
  panel.tour.ExpectLine("5 times Cursed owl for Ann");
  panel.tour.Step(30);
  panel.tour.TakePicture("bought");
  panel.tour.StepUntil("the end of the glow", [&] { return panel.tour.HasLine("OnPlayEnd()"); });
}

void CloseAndOpen(OpenPanel& panel) {
  // Closing leaves the panel's object in place, so its existence proves nothing. What counts is
  // whether the camera's mask has the bit of the object's layer.
  const auto isSeen = [&] { return (panel.camera->layers & Layers::Bit(panel.object->GetLayer())) != 0; };
  RunScript("require('shop').Close()");
  panel.tour.Step();
  Tour::Expect("the camp alone", !isSeen());
  panel.tour.TakePicture("closed");
  RunScript("require('shop').Open()");
  panel.tour.Step();
  Tour::Expect("the shop again", isSeen());
  panel.tour.TakePicture("again");
}
}  // namespace

void PlayShop(Tour& tour) {
  tour.ShowOnly({" hears ", "Shop: "});
  PlayOverCamp(tour, [&] {
    OpenPanel panel(tour, OpenShop(tour));
    WatchListFill(panel);
    ChooseGood(panel);
    TurnGood(panel);
    FillIn(panel);
    Buy(panel);
    CloseAndOpen(panel);
  });
}
}  // namespace demo
