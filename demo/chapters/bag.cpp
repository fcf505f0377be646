// A player logs in and looks through her bag: she pulls its list past the end, flings it and asks for more,
// turns the pages of her treasures, and sells a mask. The scripts of the bag, from bag.lua on, hear of all
// that through the widgets of the panel.

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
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

void TellIcons(const OpenPanel& bag) {
  std::vector<std::string> sprites;
  for (const Ref<XIcon>& icon : bag.object->GetAllInChildren<XIcon>()) sprites.push_back(GetSprite(*icon));
  bag.tour.Tell("The icons in view show {}.", fmt::join(sprites, ", "));
  Tour::Expect("all icons", std::ranges::count(sprites, "") == 0);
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

// Drags a finger up, or down, and tells how far the list follows.
void Drag(OpenPanel& bag, float way, int frames) {
  const Vector2 start = bag.PixelOf(bag.Part(ViewPath));
  const int before = GetWay(bag);
  bag.hand.Press(OpenPanel::Finger, start - Vector2{0, way / 2});
  bag.hand.Move({{OpenPanel::Finger, start + Vector2{0, way / 2}}}, frames);
  bag.tour.Tell("A finger moves by {:.0f}, and the list by {}.", way, GetWay(bag) - before);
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
  Tour::Expect("its begin", GetWay(bag) == 0);

  Drag(bag, 200, 5);
  const int way = GetWay(bag);
  LetGo(bag);
  Tour::Expect("a glide", GetWay(bag) > way + 20);
}

void AskForMore(OpenPanel& bag) {
  const auto& list = bag.Control<LuaUIList>(ListPath);
  const int count = list.GetCount();
  while (!bag.tour.HasLine("OnRequestNext()")) {
    Drag(bag, 300, 12);
    LetGo(bag);
  }
  bag.tour.Tell("The script has brought {} more.", list.GetCount() - count);
  Tour::Expect("more items", list.GetCount() > count);
  Drag(bag, 400, 12);
  LetGo(bag);
  bag.tour.TakePicture("more");
}

void TurnPages(OpenPanel& bag) {
  SceneObject& shelf = bag.Part(ShelfPath);
  const auto& pages = bag.Control<XScrollPage>(ShelfPath);
  while (!bag.tour.HasLine("OnRequestNextPage()")) {
    bag.hand.Press(OpenPanel::Finger, bag.PixelOf(shelf, {0.8f, 0.5f}));
    bag.hand.Move({{OpenPanel::Finger, bag.PixelOf(shelf, {0.35f, 0.5f})}}, 12);
    if (pages.GetCurrentPage() == 0) bag.tour.TakePicture("turning");
    bag.hand.Lift(OpenPanel::Finger);
    bag.tour.StepUntil("a page at rest", [&] { return !pages.IsMoving(); });
    bag.tour.Tell("Page {} of {} lies still.", pages.GetCurrentPage() + 1, pages.GetTotalPage());
  }
  Tour::Expect("the last of three pages", pages.GetCurrentPage() == 2);
}

void Sell(OpenPanel& bag) {
  bag.Tap(bag.Entry(ListPath, "Drake mask"));
  bag.Tap("Window_Player/Button_Sell");
  const auto& bar = bag.Control<XImageUpgradeFilling>("Window_Player/Bar_Level/Image_Fill");
  int levels = 0;
  float fill = bar.GetFillingAmount();
  for (int frame = 0; bar.IsFilling(); ++frame) {
    bag.tour.Step();
    if (std::exchange(fill, bar.GetFillingAmount()) > bar.GetFillingAmount()) ++levels;
    if (frame == 20) bag.tour.TakePicture("counting");
  }
  bag.tour.Tell("The bar has been full {} times, and rests at {:.0f} %.", levels, fill * 100);
  Tour::Expect("two levels", levels == 2);
  bag.tour.Step(20);
  bag.tour.ExpectLine("480 coins");
  bag.tour.ExpectLine("level 9");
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
  tour.ShowOnly({"first package"});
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
