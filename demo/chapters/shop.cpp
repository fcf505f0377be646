// A finger goes shopping: it scrolls through a hundred goods, chooses one, looks at it from behind, and buys
// some as a gift. The scripts of the shop, from shop.lua on, hear of all that through the widgets of the panel.

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "demo/chapters.h"
#include "demo/hero.h"
#include "demo/panel.h"
#include "demo/phone.h"
#include "demo/stage.h"
#include "lua/driver/lua_driver.h"
#include "platform/input/keyboard.h"
#include "platform/scene/scene.h"
#include "ui/controls/slider_wrapper.h"
#include "ui/controls/text_wrapper.h"
#include "ui/controls/toggle_wrapper.h"
#include "ui/lists/lua_ui_list.h"

namespace demo {
namespace {
using namespace platform;

constexpr const char* List = "Window/Scroll_Goods/View/List";
constexpr const char* View = "Window/Scroll_Goods/View";

void RunScript(std::string_view lines) { LuaDriver::Instance()->DoString(lines); }

std::string_view OpenShop(Tour& tour) {
  RunScript("require('shop').Open()");
  tour.StepUntil("the shop", [] { return bool(Scenes::Find("Panel_Shop(Clone)")); });
  return "Panel_Shop";
}

void WatchListFill(Panel& panel) {
  constexpr int Goods = 100;
  const auto& list = panel.Control<LuaUIList>(List);
  std::vector<int> counts{list.GetCount()};
  while (list.IsCreating()) {
    panel.tour.Step();
    counts.push_back(list.GetCount());
  }
  panel.tour.Tell("The rows of the list, frame by frame: {}.", fmt::join(counts, ", "));
  Tour::Expect("some frames", counts.size() > 5);
  Tour::Expect("a hundred goods", list.GetCount() == Goods);
}

// Tells which rows the scripts have been asked for so far, as "0 to 7, 12 to 20".
void TellAskedRows(const Panel& panel) {
  std::vector<std::string> ranges;
  int first = -1;
  const std::vector<Ref<LuaUIListItem>>& items = panel.Control<LuaUIList>(List).GetItems();
  for (int i = 0; i <= static_cast<int>(items.size()); ++i) {
    const bool isAsked = i < static_cast<int>(items.size()) && !items[i]->IsDataDirty;
    if (isAsked && first < 0) first = i;
    if (isAsked || first < 0) continue;
    ranges.push_back(fmt::format("{} to {}", first, i - 1));
    first = -1;
  }
  panel.tour.Tell("The list has asked for the rows {}.", fmt::join(ranges, ", "));
}

SceneObject& FindRow(const Panel& panel, std::string_view good) {
  for (const Ref<LuaUIListItem>& item : panel.Control<LuaUIList>(List).GetItems()) {
    const SceneObject& row = item->GetOwner();
    if (row.FindChild("Container_content/Text_Name")->Require<TextWrapper>().GetText() == good)
      return item->GetOwner();
  }
  throw Error("it did not see a {}", good);
}

void ChooseGood(Panel& panel) {
  TellAskedRows(panel);
  for (int i = 0; i < 2; ++i) {
    panel.Pull(panel.Part(View), {0.5f, 0.2f}, {0.5f, 0.8f});
    panel.tour.Step(20);
  }
  TellAskedRows(panel);
  panel.Tap(FindRow(panel, "Cursed owl"));
  panel.tour.Step(10);
}

void TurnGood(Panel& panel) {
  panel.tour.TakePicture("front");
  panel.Pull(panel.Part("Window/Image_Ware"), {0.2f, 0.5f}, {0.5f, 0.5f});
  panel.tour.TakePicture("back");
}

void FillIn(Panel& panel) {
  panel.Pull(panel.Part("Window/Slider_Amount/Way"), {0, 0.5f}, {0.5f, 0.5f});
  panel.Tap("Window/Toggle_Gift");
  panel.Tap("Window/Input_Name");
  Keyboard::Instance().Type("Ann");
  panel.tour.Step();
}

void Buy(Panel& panel) {
  panel.Tap("Container_Buy/Button_Buy");
  panel.tour.Step(30);
  panel.tour.TakePicture("bought");
  panel.tour.StepUntil("the end of the glow", [&] { return panel.tour.HasLine("OnPlayEnd()"); });
}

void HideAndShow(Tour& tour) {
  RunScript("require('shop').SetVisible(false)");
  tour.Step();
  tour.TakePicture("hidden");
  RunScript("require('shop').SetVisible(true)");
  tour.Step();
  tour.TakePicture("shown");
}
}  // namespace

void PlayShop(Tour& tour) {
  tour.ShowOnly({"Widget "});
  Phone phone(tour);
  phone.StartPastTheBar();
  Stage stage(tour, Stage::Eye::OfGame);
  stage.LoadCamp();
  const Hero hero(tour, {2, 0, -9}, 0);
  Panel panel(tour, OpenShop(tour));
  WatchListFill(panel);
  ChooseGood(panel);
  TurnGood(panel);
  FillIn(panel);
  Buy(panel);
  HideAndShow(tour);
}
}  // namespace demo
