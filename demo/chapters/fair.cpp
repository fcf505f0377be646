// A player visits the fair. She looks at a sword and at herself, leafs through the winners of the prize game,
// turns its wheel, fights a drake, and tells of that in the chat. The scripts, from smith.lua on, hear of all
// that through the widgets of the panels.

#include <fmt/format.h>

#include <cmath>
#include <vector>

#include "demo/chapters.h"
#include "demo/open_panel.h"
#include "engine/core/entity/entity_mgr.h"
#include "lua/driver/lua_driver.h"
#include "platform/input/keyboard.h"
#include "platform/math/scalar.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
#include "platform/ui/image.h"
#include "platform/ui/ui_rect.h"
#include "ui/chat/inline_sprite_manager.h"
#include "ui/image/pentagon_image.h"
#include "ui/lists/lua_ui_list.h"
#include "world/entity/entity_creature.h"

namespace demo {
namespace {
using namespace platform;

void RunScript(std::string_view lines) { LuaDriver::Instance()->DoString(lines); }

// Shows a panel, by its script and by its template.
OpenPanel Open(Tour& tour, std::string_view script, std::string_view panel) {
  RunScript(fmt::format("require('{}').Open()", script));
  tour.StepUntil(panel, [&] { return bool(Scenes::Find(fmt::format("{}(Clone)", panel))); });
  tour.Step(10);
  return {tour, panel};
}

void Close(Tour& tour, std::string_view script) {
  RunScript(fmt::format("require('{}').Close()", script));
  tour.Step();
}

// ---- The smith's stall ----

constexpr const char* MenuPath = "Window_Stall/Scroll_Menu/View/Menu";
constexpr const char* WarePath = "Window_Stall/Container_Ware";
constexpr const char* PlayerPath = "Window_Player/Container_Player";

// No script can set the values of a chart.
void ShowStrengths(OpenPanel& stall) {
  auto& chart = stall.Control<PentagonImage>("Window_Player/Image_Chart");
  chart.SetValues(0.95f, 0.5f, 0.8f, 0.25f, 0.6f);
  const std::vector<Vector2>& corners = chart.GetVertexPostions();
  Tour::Expect("more power than magic", SquaredLength(corners[0]) > 4 * SquaredLength(corners[3]));
}

void ChooseSword(OpenPanel& stall) {
  SceneObject& menu = stall.Part(MenuPath);
  stall.tour.ExpectLine("OnAllItemCreated()");
  stall.Tap(*menu.FindChild("FItem_0"));
  stall.tour.ExpectLine("OnFirstLevelMenuItemClicked(Swords)");
  stall.Tap(*menu.FindChild("SItem_1"));
  stall.tour.ExpectLine("OnSecondLevelMenuItemClicked(Ember blade)");
  stall.tour.StepUntil("the sword",
                       [&] { return bool(stall.Part(WarePath).FindChild("EmberBlade(Clone)")); });
  stall.tour.Step(27);  // until one sees its broad side
}

void WatchSword(OpenPanel& stall) {
  const Transform& sword = stall.Part(fmt::format("{}/EmberBlade(Clone)/root", WarePath)).GetTransform();
  const Vector3 before = sword.GetRight();
  stall.tour.Step(30);
  const float turn = ToDegrees(std::acos(Dot(before, sword.GetRight())));
  stall.tour.Tell("The sword has turned by {:.0f} degrees.", turn);
  Tour::Expect("a sword that turns", turn > 60);
}

void TurnPlayer(OpenPanel& stall) {
  const Transform& player = stall.Part(PlayerPath).GetChild(0)->GetTransform();
  const float yaw = player.GetEulerAngles().y;
  stall.Pull(stall.Part(PlayerPath), {0.08f, 0.5f}, {0.86f, 0.5f});
  const float turn = std::abs(SignedDegrees(player.GetEulerAngles().y - yaw));
  stall.tour.Tell("The finger has turned the player by {:.0f} degrees.", turn);
  Tour::Expect("his other side", turn > 120);
}

void VisitSmith(Tour& tour) {
  OpenPanel stall = Open(tour, "smith", "Panel_Smith");
  ShowStrengths(stall);
  ChooseSword(stall);
  WatchSword(stall);
  tour.TakePicture("sword");
  stall.Tap("Container_Buttons/Button_Try");
  tour.Step(60);  // until the sword hangs on his back
  TurnPlayer(stall);
  tour.TakePicture("turned");
  stall.Tap("Container_Buttons/Button_Buy");
  tour.ExpectLine("Ember blade for 240 coins");
  Close(tour, "smith");
}

// ---- The prize game ----

constexpr const char* PagesPath = "Window_Winners/Page_Winners";

void Leaf(OpenPanel& game) {
  constexpr int PerPage = 6, PagesWithRows = 3;
  const auto& list = game.Control<LuaUIList>(fmt::format("{}/Mask/Content", PagesPath));
  for (const int page : {1, 2, 3}) {
    game.Pull(game.Part(PagesPath), {0.85f, 0.5f}, {0.3f, 0.5f});
    game.tour.Step(30);
    game.tour.ExpectLine(fmt::format("OnCurrentPageChanged({})", page));
  }
  game.tour.Tell("The list has {} rows for 100 winners.", list.GetCount());
  Tour::Expect("rows for three pages", list.GetCount() == PerPage * PagesWithRows);
}

// Of the wheel.
Vector3 PlaceOf(const OpenPanel& game, std::string_view part) {
  return game.Part(fmt::format("Window_Wheel/Dial/{}", part)).GetTransform().GetPosition();
}

void TurnWheel(OpenPanel& game) {
  constexpr int AtRest = 20;  // frames without a step
  const Transform& prize = game.Part("Window_Wheel/Roller/Container_Items/Item_1").GetTransform();
  const float start = prize.GetLocalPosition().x;
  game.Tap("Window_Wheel/Button_Turn");
  int moves = 0;
  Vector3 place = PlaceOf(game, "Image_Select");
  for (int still = 0; still < AtRest; ++still) {
    game.tour.Step();
    const Vector3 next = PlaceOf(game, "Image_Select");
    if (next == place) continue;
    place = next;
    ++moves;
    still = 0;
  }
  game.tour.Tell("The marker has made {} steps. Meanwhile a prize has glided from {:.0f} to {:.0f}.", moves,
                 start, prize.GetLocalPosition().x);
  Tour::Expect("the chosen prize", place == PlaceOf(game, "Container_Items/Slot_2"));
  Tour::Expect("prizes that glide by", prize.GetLocalPosition().x < start);
}

void PlayForPrizes(Tour& tour) {
  OpenPanel game = Open(tour, "prize_game", "Panel_Prizes");
  Leaf(game);
  TurnWheel(game);
  tour.TakePicture("wheel");
  tour.StepUntil("the prize", [&] { return tour.HasLine("__endroundturn__()"); });
  tour.ExpectLine("__endroundturn__()");
  tour.ExpectLine("Gold ring, and 120 points");
  const Transform& points = game.Part("Float_Points/0").GetTransform();
  tour.Step(5);
  const float height = points.GetLocalPosition().y;
  tour.Step(15);
  tour.Tell("The points have floated up by {:.0f}.", points.GetLocalPosition().y - height);
  Tour::Expect("points that rise", points.GetLocalPosition().y > height + 10);
  tour.TakePicture("points");
  tour.StepUntil("the end of their way", [&] { return tour.HasLine("have floated away"); });
  Close(tour, "prize_game");
}

// ---- The fight ----

// One that only the client knows.
Ref<EntityCreature> BringDrake(Tour& tour) {
  constexpr int32_t EmberDrake = 1005;
  const auto prepare = [](Entity& drake) {
    EntityMgr::Instance().SetAttr(drake, "name", "Ember Drake");
    EntityMgr::Instance().SetAttr(drake, "model_id", EmberDrake);
    drake.SetPosition({1.2f, 0, -3});
    drake.SetEuler({0, 190, 0});
  };
  const auto drake =
      Ref(EntityMgr::Instance().CreateClientEntity("Monster", EntityMgr::AttrSet::Unowned(prepare)))
          .As<EntityCreature>();
  tour.StepUntil("the drake", [&] { return bool(drake->actor); });
  return drake;
}

void Fight(Tour& tour) {
  const Ref<EntityCreature> drake = BringDrake(tour);
  OpenPanel fight = Open(tour, "boss_fight", "Panel_Fight");
  const auto fillOf = [&](std::string_view image) {
    return fight.Control<Image>(fmt::format("Boss/Bar_Health/Image_Bar/{}", image)).GetFillAmount();
  };
  tour.TakePicture("drake");
  RunScript("local fight = require('boss_fight').content fight:HitBoss(1350) fight:HitPlayer(110)");
  tour.Step(13);
  tour.Tell("The drake's layer is {:.0f} % full, and its trail still {:.0f} %.", fillOf("Image_Show") * 100,
            fillOf("Image_Delay") * 100);
  Tour::Expect("a trail behind the bar", fillOf("Image_Delay") > fillOf("Image_Show"));
  tour.TakePicture("trail");
  tour.Step(40);
  for (int bar = 0; bar < 3; ++bar) tour.ExpectLine("OnProgressTweenCompleted()");
  Close(tour, "boss_fight");
  EntityMgr::Instance().DestroyEntity(drake->id);
}

// ---- The chat ----

// At the end of the line.
void Type(OpenPanel& chat, std::string_view text) {
  chat.Tap("Window_Own/Input");
  Keyboard::Instance().Press(Key::End);
  chat.tour.Step();
  Keyboard::Instance().Release(Key::End);
  Keyboard::Instance().Type(text);
  chat.tour.Step(2);
}

void Chat(Tour& tour) {
  OpenPanel chat = Open(tour, "chat", "Panel_Chat");
  Type(chat, "I have beaten the drake ");
  chat.Tap("Window_Own/Button_Emoji");
  chat.Tap("Window_Own/Panel_Emoji/Button_laugh");
  Type(chat, " and won a ring!");
  chat.Tap("Window_Own/Button_Send");
  tour.Step(10);
  constexpr int Corners = 4;
  const SceneObject& line =
      chat.Part("Window_Camp/Scroll_Lines/View/Content/item_4/Container_content/Text_Line");
  tour.Tell("The last line reads: {}", line.Require<Label>().GetText());
  Tour::Expect("an emoji in it", line.Require<InlineSpriteManager>().GetShape().vertices.size() == Corners);
  tour.TakePicture("chat");
  Close(tour, "chat");
}
}  // namespace

void PlayFair(Tour& tour) {
  tour.ShowOnly({" hears ", "Smith: ", "Prize game: "});
  PlayOverCamp(tour, [&] {
    VisitSmith(tour);
    PlayForPrizes(tour);
    Fight(tour);
    Chat(tour);
  });
}
}  // namespace demo
