// A player turns her wheel of skills, and taps on the map to walk to a guard, who greets her. An arrow shows
// her the way to the gate. While she fights by herself she nearly dies, and is healed. Then another character
// comes in her place. The panels are those of hud.lua, area_map.lua and markers.lua.

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/open_panel.h"
#include "demo/sample.h"
#include "loader/screens/progress_bar.h"
#include "lua/driver/lua_driver.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
#include "platform/ui/image.h"
#include "platform/ui/ui_rect.h"
#include "ui/widgets/hide_position.h"

namespace demo {
namespace {
using namespace platform;

// ---- The wheel ----

constexpr std::string_view Wheel = "Wheel/Container_Skills";

// By the pictures on the buttons that one sees.
std::vector<std::string> SkillsInSight(const OpenPanel& hud) {
  std::vector<std::string> skills;
  for (int number = 2; number <= 9; ++number) {
    const SceneObject& button = hud.Part(fmt::format("{}/Container_Skill{}", Wheel, number));
    if (button.IsActive())
      skills.push_back(button.FindChild("Container_Icon")->GetInChildren<Image>()->GetSprite()->name);
  }
  return skills;
}

void TurnSkills(OpenPanel& hud) {
  Tour& tour = hud.tour;
  const std::vector<std::string> before = SkillsInSight(hud);
  tour.Tell("The wheel shows {}.", fmt::join(before, ", "));
  tour.TakePicture("skills");

  SceneObject& dial = hud.Part(fmt::format("{}/Container_Center", Wheel));
  hud.hand.Press(OpenPanel::Finger, hud.PixelOf(dial, {0.2f, 0.7f}));
  hud.hand.Move({{OpenPanel::Finger, hud.PixelOf(dial, {0.2f, 0.5f})}}, 10);
  tour.Tell("A finger has turned it by {:.0f} degrees.", dial.GetTransform().GetLocalEulerAngles().z);
  tour.TakePicture("turning");
  hud.hand.Lift(OpenPanel::Finger);
  tour.Step(30);

  const std::vector<std::string> after = SkillsInSight(hud);
  tour.Tell("On its other page it shows {}.", fmt::join(after, ", "));
  Tour::Expect("five skills on each page", before.size() == 5 && after.size() == 5);
  Tour::Expect("the other page", before != after && hud.Part("Wheel/Image_2").IsActive());
  tour.TakePicture("second_page");
}

// ---- The map ----

constexpr std::string_view Map = "Window/Map";

// Of the way that the map shows.
std::vector<Vector2> FindDots(const OpenPanel& map) {
  std::vector<Vector2> dots;
  for (const Ref<SceneObject>& part : map.Part(fmt::format("{}/Way", Map)).GetChildren()) {
    const Vector3 place = part->GetTransform().GetLocalPosition();
    if (part->GetName() == "Image_pathPoint(Clone)" && place != ui::HidePosition)
      dots.push_back({place.x, place.y});
  }
  return dots;
}

void WalkByMap(Game& game) {
  Tour& tour = game.tour;
  const EntityCreature& guard = Find("Guard");
  OpenPanel map = OpenScreen(game, "area_map", "Panel_Map");
  const Vector2 line = UiRect::Of(map.Part(fmt::format("{}/Line/Image_Line", Map))).GetSizeDelta();
  Tour::Expect("a line between two places", line.x > 0);
  SceneObject& mark = map.Part(fmt::format("{}/Image_Person(Clone)", Map));
  map.hand.Tap(OpenPanel::Finger, map.PixelOf(mark, {1, 0}));
  const std::vector<Vector2> dots = FindDots(map);
  Tour::Expect("a way", !dots.empty());
  tour.Tell(
      "A tap beside the guard shows her way: {} dots, from ({:.0f}, {:.0f}) to ({:.0f}, {:.0f}) on the map.",
      dots.size(), dots.front().x, dots.front().y, dots.back().x, dots.back().y);
  game.WatchUntil("her first step", After(0.1));
  tour.TakePicture("map");
  map.Tap("Window/Button_Close");

  Tour::Expect("a straw dummy", guard.IsDefaultModel());
  game.WatchUntil("the guard's own look", [&] { return !guard.IsDefaultModel() && guard.actor; });
  tour.Tell("She is {:.0f} m away when the straw dummy turns out to be a guard, with the model {}.",
            Distance(guard.position, Player().position), guard.actorID);
  game.WatchUntil("the end of her way", [&] { return FindDots(map).empty(); });
  const float distance = Distance(guard.position, Player().position);
  tour.Tell("The dots are gone, and she is {:.1f} m from him.", distance);
  Tour::Expect("her beside the guard", distance < 3);
}

// ---- What stands over the world ----

// Where somebody sees the marker.
std::string PlaceOfMarker(const OpenPanel& markers, std::string_view name) {
  const Vector3 place = markers.Part(name).GetTransform().GetLocalPosition();
  Tour::Expect(name, place.x > 0 && place.y >= 0);
  return fmt::format("{:.0f} from the left and {:.0f} up", place.x, place.y);
}

void HearGuard(Game& game, const OpenPanel& markers) {
  game.WatchUntil("a moment of rest", After(1));
  game.tour.Tell("His bubble is {} on the screen, and says: {}", PlaceOfMarker(markers, "Bubble"),
                 markers.Control<Label>("Bubble/Text").GetText());
  game.tour.TakePicture("greeting");
  game.WatchUntil("the end of his words",
                  [&] { return markers.Part("Bubble").GetTransform().GetLocalPosition().x < 0; });
}

void SeekGate(Game& game, const OpenPanel& markers) {
  constexpr Vector3 Gate{32, 1, 17}, BeforeTheGate{32, 0, 20};
  CallScript("ShowGoal", Gate);
  game.WatchUntil("the arrow", After(0.5));
  const std::string metres = markers.Control<Label>("Goal/Text_distance").GetText();
  game.tour.Tell("The gate lies behind her. The arrow is {}, and says: {}", PlaceOfMarker(markers, "Goal"),
                 metres);
  Tour::Expect("the metres", !metres.empty());
  game.tour.TakePicture("goal");
  CallScript("WalkTo", BeforeTheGate);
  game.WatchUntil("her at the gate", [&] { return game.tour.HasLine("Ann has arrived."); });
  CallScript("HideGoal");
}

// ---- The fight ----

// Waits until each character of the label has risen, and gives their order.
std::string WatchLabel(Game& game, const SceneObject& label) {
  std::string order;
  std::vector<float> heights(label.GetChildCount());
  game.WatchUntil("letters that hop", [&] {
    for (int i = 0; i < label.GetChildCount(); ++i) {
      const float height = label.GetChild(i)->GetTransform().GetLocalPosition().y;
      const char letter = label.GetChild(i)->Require<Image>().GetSprite()->name.back();
      if (height > std::exchange(heights[i], height) && !order.ends_with(letter)) order += letter;
    }
    return order.size() > heights.size();
  });
  return order;
}

void NearlyDie(Game& game, const OpenPanel& hud) {
  Tour& tour = game.tour;
  LuaDriver::Instance()->DoString("require('hud').content:ShowAutoCombat(true)");
  const std::string letters = WatchLabel(game, hud.Part("Label_Auto"));
  tour.Tell("She fights by herself now. The letters of the label hop in this order: {}", letters);
  Tour::Expect("one letter after the other", letters == "AUTOFIGHTA");

  const SceneObject& warning = hud.Part("Warning");
  Tour::Expect("no warning", !warning.IsActive());
  game.servers.Run("player:set{cur_hp = 60}");
  game.WatchUntil("the warning", [&] { return warning.IsActive(); });
  tour.Tell("The warning begins.");
  game.WatchUntil("its full red", [&] { return warning.GetChild(0)->Require<Image>().GetColor().a > 0.95f; });
  tour.TakePicture("warning");
  game.servers.Run("player:set{cur_hp = 300}");
  game.WatchUntil("the end of the warning", [&] { return !warning.IsActive(); });
  tour.Tell("Somebody heals her, and the warning ends.");
}

void LeaveTheWorld(Game& game) {
  game.servers.Run("player = attach('PlayerAccount', {name = 'ann', avatars = {}})");
  game.WatchUntil("nothing of her on the screen", [] { return !Scenes::Find("Panel_Hud(Clone)"); });
  game.tour.Tell("She leaves the world, and wheel, warning and label go with her.");
}

void ComeAsAnother(Game& game) {
  game.servers.Run(R"(
    player = attach('Avatar', {name = 'Cat', level = 3}, 8)
    player:attach_cell({map_id = 1, cur_hp = 200, max_hp = 200, speed = 450, vocation = 3}, {x = 30, z = 22})
  )");
  game.WatchForPlayer("PlayerAvatar");
  game.WatchUntil("her model", [] { return bool(Player().actor); });
  game.tour.Tell("Where she was, {} comes into the world.", Player().name);
}
}  // namespace

void PlayHud(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  {
    Game game(phone, "hud");
    game.Boot();
    game.WatchForOthers({"NPC"});
    game.WatchUntil("the models", [] { return Player().actor && Find("Guard").actor; });
    game.WatchUntil("the end of the loading screen", [] { return !ProgressBar::Instance()->IsShowing; });
    OpenPanel hud = OpenScreen(game, "hud", "Panel_Hud");
    TurnSkills(hud);
    WalkByMap(game);
    const OpenPanel markers(tour, "Panel_Markers");
    HearGuard(game, markers);
    SeekGate(game, markers);
    NearlyDie(game, hud);
    LeaveTheWorld(game);
    ComeAsAnother(game);
  }
  tour.Stop();
  Tour::Expect("no object left", Object::Count() == 0);
}
}  // namespace demo
