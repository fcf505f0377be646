// A player logs in and looks through her bag: she pulls its list past the end, flings it and asks for more,
// turns the pages of her treasures, and sells a mask. The scripts of the bag, from bag.lua on, hear of all
// that through the widgets of the panel.

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <string>
#include <vector>

#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/open_panel.h"
#include "lua/driver/lua_driver.h"
#include "platform/scene/scene.h"
#include "platform/ui/image.h"
#include "platform/ui/raw_image.h"
#include "ui/atlas/x_icon.h"
#include "ui/image/x_image_upgrade_filling.h"
#include "ui/lists/lua_ui_list.h"
#include "ui/scroll/x_scroll_page.h"
#include "ui/scroll/x_scroll_rect.h"
#include "view/camera/camera_manager.h"

namespace demo {
namespace {
using namespace platform;

constexpr const char* ViewPath = "Window_Items/Scroll_Items/Mask";
constexpr const char* ListPath = "Window_Items/Scroll_Items/Mask/Content";
constexpr const char* ShelfPath = "Window_Player/Page_Shelf";

void CallBag(std::string_view call) {
  LuaDriver::Instance()->DoString(fmt::format("require('bag').{}", call));
}

// The servers are silent meanwhile, or the player would soon be in the game.
void SeeLoginScreen(Phone& phone) {
  phone.WatchUntil("the login screen", [] {
    const auto isSeen = [](std::string_view name) {
      const Ref<SceneObject> part =
          Scenes::Find(fmt::format("UIRoot/LayerUIMain/Panel_Login(Clone)/{}", name));
      const Ref<Image> image = part ? part->Get<Image>() : nullptr;
      return image && image->IsRunning() && image->GetSprite();
    };
    return Phone::BarTip().empty() && isSeen("Image_loginBG") && isSeen("Image_Logo");
  });
  phone.tour.TakePicture("login");
}

void ComeToCamp(Game& game) {
  game.WatchForOthers({"Avatar", "Monster", "NPC"});
  for (const char* name : {"Ann", "Ben", "Wolf", "Guard"})
    game.WatchUntil(fmt::format("the model of {}", name), [&] { return bool(Find(name).actor); });
  CameraManager& camera = CameraManager::GetInstance();
  camera.SetMapCameraArgs(1);
  camera.ResetCameraInfo();
  game.tour.Step(40);
}

std::string_view OpenBag(Tour& tour) {
  CallBag("Open()");
  tour.StepUntil("the bag", [] { return bool(Scenes::Find("Panel_Bag(Clone)")); });
  tour.Step(54);  // until light flows over one of the icons
  tour.TakePicture("open");
  return "Panel_Bag";
}

// Nothing before its atlas is there.
std::string GetSprite(const XIcon& icon) {
  const Ref<Image> image = icon.GetImageWrapper();
  return image && image->GetSprite() ? image->GetSprite()->name : "";
}

std::string TellLook(const XIcon& icon) {
  const ImageWrapper::ShaderNames& names = ImageWrapper::ShaderNames::Instance();
  const Ref<ImageWrapper> image = icon.GetImageWrapper();
  const Ref<Material> material = image ? image->GetMaterial() : nullptr;
  if (material && material->name == names.IMAGEGREY) return " in gray";
  return material && material->name == names.FLOW_LIGHT ? " with a gleam" : "";
}

void TellIcons(const OpenPanel& bag) {
  std::vector<std::string> sprites;
  for (const Ref<XIcon>& icon : bag.object->GetAllInChildren<XIcon>())
    sprites.push_back(GetSprite(*icon) + TellLook(*icon));
  bag.tour.Tell("The icons in view show {}.", fmt::join(sprites, ", "));
  Tour::Expect("all icons", std::ranges::count(sprites, "") == 0);
  for (const char* one : {"item_bow in gray", "item_shield with a gleam", "item_ring"})
    Tour::Expect(one, std::ranges::count(sprites, one) == 1);
}

// Both sprites lie in atlases that nobody has loaded yet.
void ChangeMind(OpenPanel& bag) {
  const auto& icon = bag.Control<XIcon>("Window_Player/Container_Chosen");
  std::vector<std::string> shown{GetSprite(icon)};
  CallBag("Choose('Wolf mask')");
  CallBag("Choose('Ice rune')");
  for (int frame = 0; frame < 20; ++frame) {
    bag.tour.Step();
    if (GetSprite(icon) != shown.back()) shown.push_back(GetSprite(icon));
  }
  bag.tour.Tell("A script wants an icon to show a wolf, and then an ice rune. One sees {}.",
                fmt::join(shown, " and then "));
  Tour::Expect("no wolf", shown == std::vector<std::string>{"item_potion", "spell_ice_shard"});
}

// How far the list has moved up.
int GetWay(const OpenPanel& bag) {
  return static_cast<int>(std::lround(UiRect::Of(bag.Part(ListPath)).GetAnchoredPosition().y));
}

// Drags a finger up, or with less than 0 down, and tells how far the list follows.
void Drag(OpenPanel& bag, int way, int frames) {
  const Vector2 start = bag.PixelOf(bag.Part(ViewPath));
  const int before = GetWay(bag);
  const Vector2 half{0, static_cast<float>(way) / 2};
  bag.hand.Press(OpenPanel::Finger, start - half);
  bag.hand.Move({{OpenPanel::Finger, start + half}}, frames);
  bag.tour.Tell("A finger moves {} by {}, and the list by {}.", way < 0 ? "down" : "up", std::abs(way),
                std::abs(GetWay(bag) - before));
}

void LetGo(OpenPanel& bag) {
  bag.hand.Lift(OpenPanel::Finger);
  bag.tour.StepUntil("the end of the move", [&] { return bag.tour.HasLine("OnMoveEnd()"); });
  bag.tour.ExpectLine("OnMoveEnd()");
  bag.tour.Tell("The list has come to rest at {}.", GetWay(bag));
}

void ScrollItems(OpenPanel& bag) {
  Drag(bag, -300, 12);
  Tour::Expect("a list that resists", GetWay(bag) < -50 && GetWay(bag) > -200);
  bag.tour.TakePicture("stretched");
  LetGo(bag);
  bag.tour.ExpectLine("OnRequestPre()");
  Tour::Expect("its begin", GetWay(bag) == 0);

  Drag(bag, 200, 5);
  const int way = GetWay(bag);
  LetGo(bag);
  Tour::Expect("a glide", GetWay(bag) > way + 20);
}

void AskForMore(OpenPanel& bag) {
  const auto& list = bag.Control<LuaUIList>(ListPath);
  const int count = list.GetCount();
  Drag(bag, 300, 12);
  LetGo(bag);
  bag.tour.ExpectLine("OnRequestNext()");
  bag.tour.Tell("The script has brought {} more.", list.GetCount() - count);
  Tour::Expect("more items", list.GetCount() > count);
  Drag(bag, 380, 12);
  LetGo(bag);
  bag.tour.TakePicture("more");
}

void TurnPages(OpenPanel& bag) {
  SceneObject& shelf = bag.Part(ShelfPath);
  const auto& pages = bag.Control<XScrollPage>(ShelfPath);
  for (const int page : {1, 2, 2}) {
    bag.hand.Press(OpenPanel::Finger, bag.PixelOf(shelf, {0.8f, 0.5f}));
    bag.hand.Move({{OpenPanel::Finger, bag.PixelOf(shelf, {0.35f, 0.5f})}}, 12);
    if (page == 1) bag.tour.TakePicture("turning");
    bag.hand.Lift(OpenPanel::Finger);
    bag.tour.StepUntil("a page at rest", [&] { return !pages.IsMoving(); });
    bag.tour.Tell("Page {} of {} lies still.", pages.GetCurrentPage() + 1, pages.GetTotalPage());
    Tour::Expect("one page more, up to the last", pages.GetCurrentPage() == page);
  }
  bag.tour.ExpectLine("OnRequestNextPage()");
}

// As one reads them, from the left.
int TellCoins(const OpenPanel& bag) {
  std::map<float, char> digits;
  for (const Ref<SceneObject>& piece : bag.Part("Window_Player/Number_Coins").GetChildren()) {
    if (piece->GetName().starts_with("Digit_"))
      digits[UiRect::Of(*piece).GetAnchoredPosition().x] = piece->GetName().back();
  }
  std::string text;
  for (const auto& [place, digit] : digits) text += digit;
  bag.tour.Tell("The digits read {}.", text);
  Tour::Expect("a number", !text.empty());
  return std::stoi(text);
}

void Sell(OpenPanel& bag) {
  bag.Tap(bag.Entry(ListPath, "Drake mask"));
  bag.Tap("Window_Player/Button_Sell");
  const auto& bar = bag.Control<XImageUpgradeFilling>("Window_Player/Bar_Level/Image_Fill");
  bag.tour.Step(20);
  const int coins = TellCoins(bag);
  bag.tour.TakePicture("counting");
  bag.tour.StepUntil("a bar at rest", [&] { return !bar.IsFilling(); });
  bag.tour.Tell("The bar rests at {:.0f} %.", bar.GetFillingAmount() * 100);
  for (const char* line : {"480 coins", "level 8", "level 9"}) bag.tour.ExpectLine(line);
  Tour::Expect("coins that are counted up", coins > 180 && coins < 480 && TellCoins(bag) == 480);
  bag.tour.TakePicture("sold");
}

void Close(OpenPanel& bag) {
  const auto& world = bag.Control<RawImage>("Image_World");
  Tour::Expect("a picture of the world", bool(world.GetTexture()));
  CallBag("Close()");
  bag.tour.Step();
  Tour::Expect("the world itself", !world.GetTexture());
  bag.tour.TakePicture("closed");
}
}  // namespace

void PlayBag(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  Game game(phone, "bag");
  phone.Boot();
  SeeLoginScreen(phone);
  ComeToCamp(game);
  OpenPanel bag(tour, OpenBag(tour));
  TellIcons(bag);
  ChangeMind(bag);
  ScrollItems(bag);
  AskForMore(bag);
  TurnPages(bag);
  Sell(bag);
  Close(bag);
}
}  // namespace demo
