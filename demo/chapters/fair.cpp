// A player visits the fair. She looks at a sword and at herself, leafs through the winners of the prize game,
// turns its wheel, fights a drake, and tells of that in the chat. The scripts, from smith.lua on, hear of all
// that through the widgets of the panels.

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>
#include <vector>

#include "act/actor/act_actor.h"
#include "act/equip/act_equip_controller.h"
#include "demo/chapters.h"
#include "demo/open_panel.h"
#include "demo/sample.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/input/keyboard.h"
#include "platform/math/scalar.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
#include "platform/ui/image.h"
#include "platform/ui/ui_rect.h"
#include "ui/chat/inline_sprite_manager.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "ui/image/pentagon_image.h"
#include "ui/lists/lua_ui_list.h"
#include "world/entity/entity_creature.h"

namespace demo {
namespace {
using namespace platform;

// Shows a panel, by its script and by its template.
OpenPanel Open(Tour& tour, std::string_view script, std::string_view panel) {
  // The name is that of the Lua module. require keeps a loaded module, so Open and Close speak to
  // the same table.
  RunScript(fmt::format("require('{}').Open()", script));
  // The template may have to load first. The panel is there when its instance, named with
  // "(Clone)", can be found.
  tour.StepUntil(panel, [&] { return bool(Scenes::Find(fmt::format("{}(Clone)", panel))); });
  tour.Step(10);
  return {tour, panel};
}

void Close(Tour& tour, std::string_view script) {
  RunScript(fmt::format("require('{}').Close()", script));
  // Gives the closed panel a frame to go before the next one is opened.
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
  // Corner 0 belongs to the 0.95 and corner 3 to the 0.25. The lengths are squared, so the factor
  // 4 asks for more than twice the distance from the middle; 0.95 / 0.25 would be 3.8.
  Tour::Expect("more power than magic", SquaredLength(corners[0]) > 4 * SquaredLength(corners[3]));
}

// Models lie over their panel, but under the buttons.
void ExpectUnderButtons(OpenPanel& stall, const Ref<SceneObject>& model) {
  // Comes first because the lines below dereference the model.
  Tour::Expect("a model", bool(model));
  const auto orderOf = [](SceneObject& object) { return object.Require<SortOrderedRenderAgent>().order; };
  const int32_t order = orderOf(*model);
  Tour::Expect("a model before its panel", order > orderOf(*stall.object));
  // Together with the check above this gives the order panel, model, buttons. A model drawn over
  // the buttons would cover them.
  Tour::Expect("a button over it", order < orderOf(stall.Part("Container_Buttons")));
}

void ChooseSword(OpenPanel& stall) {
  SceneObject& menu = stall.Part(MenuPath);
  // The menu is built by its list, so its items can be sought and tapped after this line has been
  // heard.
  stall.tour.ExpectLine("OnAllItemCreated()");
  stall.Tap(*menu.FindChild("FItem_0"));
  stall.tour.ExpectLine("OnFirstLevelMenuItemClicked(Swords)");
  stall.Tap(*menu.FindChild("SItem_1"));
  stall.tour.ExpectLine("OnSecondLevelMenuItemClicked(Ember blade)");
  const SceneObject& frame = stall.Part(WarePath);
  // The model is loaded after the tap, and the child doesn't exist until then.
  stall.tour.StepUntil("the sword", [&] { return bool(frame.FindChild("EmberBlade(Clone)")); });
  ExpectUnderButtons(stall, frame.FindChild("EmberBlade(Clone)"));
  stall.tour.Step(27);  // until one sees its broad side
}

void WatchSword(OpenPanel& stall) {
  const Transform& sword = stall.Part(fmt::format("{}/EmberBlade(Clone)/root", WarePath)).GetTransform();
  // A copy, while `sword` refers to the living transform. The two can therefore be compared after
  // the steps.
  const Vector3 before = sword.GetRight();
  stall.tour.Step(30);
  // Both vectors have length 1, so the arc cosine of their product is the angle between them: a
  // product of 0 means 90 degrees. The direction of the turn is lost.
  const float turn = ToDegrees(std::acos(Dot(before, sword.GetRight())));
  stall.tour.Tell("The sword has turned by {:.0f} degrees.", turn);
  Tour::Expect("a sword that turns", turn > 60);
}

void TrySword(OpenPanel& stall) {
  const Ref<SceneObject> player = stall.Part(PlayerPath).GetChild(0);
  const ACTEquipWeapon& weapon = player->Require<ACTActor>().equipController->equipWeapon;
  stall.Tap("Container_Buttons/Button_Try");
  stall.tour.StepUntil("the sword on his back", [&] {
    const std::vector<Ref<SceneObject>>& worn = weapon.GetObjects();
    // The list may be empty, hold a null reference, or still hold another weapon. The wait goes on
    // until the blade itself is there.
    return !worn.empty() && worn[0] && worn[0]->GetName() == "EmberBlade(Clone)";
  });
  ExpectUnderButtons(stall, player);
}

void TurnPlayer(OpenPanel& stall) {
  const Transform& player = stall.Part(PlayerPath).GetChild(0)->GetTransform();
  const float yaw = player.GetEulerAngles().y;
  // The finger runs from left to right at half height, over 0.78 of the width of the container.
  stall.Pull(stall.Part(PlayerPath), {0.08f, 0.5f}, {0.86f, 0.5f});
  // Angles jump at the full circle. From 350 to 10 the plain difference is -340, although he has
  // turned by 20, so it is folded before the size is taken.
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
  // Needs the sword chosen before, since the button tries on the ware that was picked in the menu.
  TrySword(stall);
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
    // Pulling from right to left brings the next page. The pages count from 0, so after three
    // pulls the script hears 3, which is the fourth.
    game.Pull(game.Part(PagesPath), {0.85f, 0.5f}, {0.3f, 0.5f});
    game.tour.Step(30);
    game.tour.ExpectLine(fmt::format("OnCurrentPageChanged({})", page));
  }
  game.tour.Tell("The list has {} rows for 100 winners.", list.GetCount());
  // 6 * 3 = 18 rows serve all 100 winners. The list uses its rows again while one leafs, and a row
  // for each winner would fail here.
  Tour::Expect("rows for three pages", list.GetCount() == PerPage * PagesWithRows);
  // Page 3 begins with item 3 * 6 = 18. The numbers run down from 100, so that row must read 100 -
  // 18 = 82, which also shows that a reused row has been filled anew.
  const auto& first = game.Control<Label>(fmt::format("{}/Mask/Content/item_18/Text_Number", PagesPath));
  Tour::Expect("the winner of number 82 on the fourth page", first.GetText() == "82.");
}

// Of the wheel.
Vector3 PlaceOf(const OpenPanel& game, std::string_view part) {
  return game.Part(fmt::format("Window_Wheel/Dial/{}", part)).GetTransform().GetPosition();
}

void TurnWheel(OpenPanel& game) {
  constexpr int AtRest = 20;  // frames without a step
  const Transform& prize = game.Part("Window_Wheel/Roller/Container_Items/Item_1").GetTransform();
  // Noted before the button is tapped, so that the whole way of the prize is measured.
  const float start = prize.GetLocalPosition().x;
  game.Tap("Window_Wheel/Button_Turn");
  int moves = 0;
  Vector3 place = PlaceOf(game, "Image_Select");
  // Counts the frames in which the marker rests and begins again at each step it makes. The pauses
  // between its steps must be shorter than this, or the loop would take a pause for the end.
  for (int still = 0; still < AtRest; ++still) {
    game.tour.Step();
    const Vector3 next = PlaceOf(game, "Image_Select");
    if (next == place) continue;
    place = next;
    ++moves;
    // The loop's own increment makes this 1, so the frame of the move counts as the first of the
    // twenty.
    still = 0;
  }
  game.tour.Tell("The marker has made {} steps. Meanwhile a prize has glided from {:.0f} to {:.0f}.", moves,
                 start, prize.GetLocalPosition().x);
  // Compared exactly, because the marker is set onto a slot and doesn't glide between them.
  Tour::Expect("the chosen prize", place == PlaceOf(game, "Container_Items/Slot_2"));
  Tour::Expect("prizes that glide by", prize.GetLocalPosition().x < start);
}

void PlayForPrizes(Tour& tour) {
  OpenPanel game = Open(tour, "prize_game", "Panel_Prizes");
  Leaf(game);
  TurnWheel(game);
  tour.TakePicture("wheel");
  // The marker rests before the script hears of the end of the round, so the line is awaited and
  // not expected at once.
  tour.StepUntil("the prize", [&] { return tour.HasLine("__endroundturn__()"); });
  tour.ExpectLine("__endroundturn__()");
  tour.ExpectLine("Gold ring, and 120 points");
  const Transform& points = game.Part("Float_Points/0").GetTransform();
  tour.Step(5);
  // Measured after some frames of flight. The rise is then a difference between two moments and
  // doesn't depend on where the points began.
  const float height = points.GetLocalPosition().y;
  tour.Step(15);
  tour.Tell("The points have floated up by {:.0f}.", points.GetLocalPosition().y - height);
  Tour::Expect("points that rise", points.GetLocalPosition().y > height + 10);
  tour.TakePicture("points");
  tour.StepUntil("the end of their way", [&] { return tour.HasLine("have floated away"); });
  game.Tap("Window_Wheel/Grid_Won/item_0");
  tour.ExpectLine("OnItemClicked(Gold ring)");
  Close(tour, "prize_game");
}

// ---- The fight ----

// One that only the client knows.
Ref<EntityCreature> BringDrake(Tour& tour) {
  constexpr int32_t EmberDrake = 1005;
  // Name, model and place are handed in with the creation, so the drake has them from its
  // beginning.
  const auto prepare = [](Entity& drake) {
    EntityMgr::Instance().SetAttr(drake, "name", "Ember Drake");
    EntityMgr::Instance().SetAttr(drake, "model_id", EmberDrake);
    drake.SetPosition({1.2f, 0, -3});
    drake.SetEuler({0, 190, 0});
  };
  const auto drake =
      Ref(EntityMgr::Instance().CreateClientEntity("Monster", EntityMgr::AttrSet::Unowned(prepare)))
          .As<EntityCreature>();
  // The entity exists at once, but its model follows later.
  tour.StepUntil("the drake", [&] { return bool(drake->actor); });
  return drake;
}

void Fight(Tour& tour) {
  // The drake comes before the panel, which shows a portrait of it, and is destroyed after the
  // panel has closed.
  const Ref<EntityCreature> drake = BringDrake(tour);
  OpenPanel fight = Open(tour, "boss_fight", "Panel_Fight");
  // Looks the image up at each call, so the values told below are those of the moment.
  const auto bar = [&](std::string_view image) -> const Image& {
    return fight.Control<Image>(fmt::format("Boss/Bar_Health/Image_Bar/{}", image));
  };
  for (const char* portrait : {"Boss/Container_Boss", "Player/Container_Player"})
    Tour::Expect(portrait, fight.Part(portrait).GetChildCount() == 1);
  // Kept from before the blow. If the bar shows another sprite afterwards, the drake has lost a
  // whole layer.
  const Ref<Sprite> upperLayer = bar("Image_Show").GetSprite();
  tour.TakePicture("drake");
  RunScript("local fight = require('boss_fight').content fight:HitBoss(1350) fight:HitPlayer(110)");
  // Long enough for the bar to have moved and short enough for the trail to lag behind. With many
  // more steps the trail would catch up, and there would be no difference to see.
  tour.Step(13);
  const float left = bar("Image_Show").GetFillAmount(), trail = bar("Image_Delay").GetFillAmount();
  tour.Tell("The drake's layer is {:.0f} % full, and its trail still {:.0f} %.", left * 100, trail * 100);
  Tour::Expect("a trail behind the bar", trail > left);
  Tour::Expect("a lower layer", bar("Image_Show").GetSprite() != upperLayer);
  Tour::Expect("a mark at the end", fight.Part("Boss/Bar_Health/Container_PointEnd").IsActive());
  Tour::Expect("his rage", fight.Part("Boss/Bar_Rage/Image_Bar").GetTransform().GetLocalScale().x > 0.1f);
  tour.TakePicture("trail");
  // The remaining animations need these frames to end. The line that reports an end is then asked
  // for three times.
  tour.Step(40);
  for (int ended = 0; ended < 3; ++ended) tour.ExpectLine("OnProgressTweenCompleted()");
  Close(tour, "boss_fight");
  // No server knows this drake, so none would take it away.
  EntityMgr::Instance().DestroyEntity(drake->id);
}

// ---- The chat ----

constexpr const char* LinesPath = "Window_Camp/Scroll_Lines/View/Lines";

// At the end of the line.
void Type(OpenPanel& chat, std::string_view text) {
  chat.Tap("Window_Own/Input");
  // The tap gives the field the focus, but may put the cursor into the midst of the text. End
  // moves it behind the last sign, which matters for the words after the emoji.
  Keyboard::Instance().Press(Key::End);
  // The key has to stay down for a frame, or the field might not notice it.
  chat.tour.Step();
  Keyboard::Instance().Release(Key::End);
  Keyboard::Instance().Type(text);
  chat.tour.Step(2);
}

// From the lowest to the highest of the corners.
std::pair<float, float> SpanOf(const std::vector<Vertex>& corners, float Vector3::*axis) {
  // The pointer to a member chooses the axis, so one function serves for width and height. Corners
  // at x 3, 7 and 5 give 3 and 7.
  const auto place = [axis](const Vertex& corner) { return corner.position.*axis; };
  const auto [low, high] = std::ranges::minmax(corners | std::views::transform(place));
  return {low, high};
}

void ExpectEmojiInLine(const SceneObject& line) {
  const std::vector<Vertex>& emoji = line.Require<InlineSpriteManager>().GetShape().vertices;
  const std::vector<Vertex>& letters = line.Require<Label>().GetShape().vertices;
  // Has to come before SpanOf, because the smallest and largest of an empty range are not defined.
  Tour::Expect("an emoji and letters", !emoji.empty() && !letters.empty());
  const auto [left, right] = SpanOf(emoji, &Vector3::x);
  const auto [low, high] = SpanOf(letters, &Vector3::y);
  const auto [bottom, top] = SpanOf(emoji, &Vector3::y);
  const auto isBefore = [&](const Vertex& corner) { return corner.position.x <= left; };
  const auto isBehind = [&](const Vertex& corner) { return corner.position.x >= right; };
  const ptrdiff_t before = std::ranges::count_if(letters, isBefore);
  const ptrdiff_t behind = std::ranges::count_if(letters, isBehind);
  Tour::Expect("words on both sides of the emoji", before > 0 && behind > 0);
  // Each corner of a letter must lie left or right of the emoji. If 40 corners give 24 before and
  // 16 behind, none is left for the space between; a smaller sum means that a letter reaches under
  // it. This holds for a text on a single row.
  Tour::Expect("no letter under it", before + behind == std::ssize(letters));
  // Asks that the two heights overlap, not that they are equal.
  Tour::Expect("an emoji as high as its line", bottom < high && top > low);
}

// Each as high as it needs to be.
void ExpectLinesInOrder(OpenPanel& chat) {
  std::vector<float> heights;
  // The y axis points up, so going down the list the values fall. With a first line at 0 and 30
  // high the end is -30, and the next may begin there or lower.
  float end = 0;
  for (const Ref<LuaUIListItem>& item : chat.Control<LuaUIList>(LinesPath).GetItems()) {
    const float top = item->GetTransform().GetLocalPosition().y;
    Tour::Expect("a line below the one before", top <= end);
    // The height is read from each item, since a long text makes its line higher than a short one.
    heights.push_back(UiRect::Of(item->GetOwner()).GetRect().height);
    end = top - heights.back();
  }
  chat.tour.Tell("The lines are {:.0f} high.", fmt::join(heights, ", "));
  // Shows that the heights really differ. Lines that were all alike would pass the check of the
  // order as well.
  Tour::Expect("long and short lines", std::ranges::max(heights) > 1.5f * std::ranges::min(heights));
}

void Chat(Tour& tour) {
  OpenPanel chat = Open(tour, "chat", "Panel_Chat");
  Type(chat, "I have beaten the drake ");
  chat.Tap("Window_Own/Button_Emoji");
  chat.Tap("Window_Own/Panel_Emoji/Button_laugh");
  // Typed after the emoji, so that it stands between words. ExpectEmojiInLine counts letters on
  // both sides of it.
  Type(chat, " and won a ring!");
  chat.Tap("Window_Own/Button_Send");
  tour.Step(10);
  ExpectLinesInOrder(chat);
  // Items count from 0, so this is the fifth line, the one just sent.
  const SceneObject& line = chat.Part(fmt::format("{}/item_4/Container_content/Text_Line", LinesPath));
  tour.Tell("The last line reads: {}", line.Require<Label>().GetText());
  ExpectEmojiInLine(line);
  tour.TakePicture("chat");
  Close(tour, "chat");
}
}  // namespace

void PlayFair(Tour& tour) {
  tour.ShowOnly({" hears ", "Smith: ", "Prize game: "});
  PlayOverCamp(tour, [&] {
    VisitSmith(tour);
    PlayForPrizes(tour);
    // Fight and prize game come before the chat, where she tells of the drake and the ring.
    Fight(tour);
    Chat(tour);
  });
}
}  // namespace demo
