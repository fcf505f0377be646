#include "hud/combat/x_skill_drag_container.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/math/scalar.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/transform.h"
#include "platform/ui/ui_rect.h"
#include "view/input/lua_game_state.h"

using namespace platform;

namespace {
constexpr float AnchorDegrees = 30;  // from one anchor to the next
constexpr float MostTurn = 120;      // either way, in degrees
constexpr float DegreesPerUnit = 1.4f;

struct WheelNames : foundation::Names<WheelNames> {
  const std::string area = Text(20233);
  const std::string dial = Text(20234);
  const std::string button = Text(87);
  const std::string anchor = Text(88);
  const std::string firstPage = Text(89);
  const std::string secondPage = Text(91);
};

constexpr int Wrap(int value, int count) { return (value % count + count) % count; }

// By how many anchors the skills in sight have moved on: 0 to 3 up to the one end, -1 to -4 to the other.
// Nothing beyond those.
std::optional<int> StepsAt(float angle) {
  if (angle <= MostTurn) return std::max(0, static_cast<int>(std::ceil(angle / AnchorDegrees)) - 1);
  if (angle >= 360 - MostTurn) return static_cast<int>(std::floor((angle - 360) / AnchorDegrees));
  return std::nullopt;
}

struct Spot {
  int anchor;
  bool isInSight;
};

// The skills lie side by side on eight of the twelve anchors, and five of them are in sight.
Spot SpotOf(int skill, int32_t page, int steps) {
  constexpr int SkillsPerPage = 4, InSight = 5;
  constexpr int SkillCount = XSkillDragContainer::SkillCount;
  const bool isFirstPage = page == 1;
  const int atRest = isFirstPage ? skill : Wrap(skill - SkillsPerPage, SkillCount);
  // When the dial turns back, the last skills pass over to the other end: on the first page one by one as
  // they come into sight, on the second all four at once.
  const int firstAnchor = steps >= 0 ? 0 : isFirstPage ? steps : -SkillsPerPage;
  const int anchor = firstAnchor + Wrap(atRest - firstAnchor, SkillCount);
  return {.anchor = Wrap(anchor, XSkillDragContainer::AnchorCount),
          .isInSight = Wrap(atRest - steps, SkillCount) < InSight};
}
}  // namespace

void XSkillDragContainer::OnCreated() {
  constexpr int FirstButton = 2, FirstAnchor = 1;  // as the layout counts them
  const WheelNames& names = WheelNames::Instance();
  const SceneObject& owner = GetOwner();
  area = owner.RequireChild(names.area);
  for (int i = 0; i < SkillCount; ++i)
    buttons[i] = owner.RequireChild(names.button + std::to_string(FirstButton + i));
  for (int i = 0; i < AnchorCount; ++i)
    anchors[i] = owner.RequireChild(names.anchor + std::to_string(FirstAnchor + i));
  pageMarks = {owner.RequireChild(names.firstPage), owner.RequireChild(names.secondPage)};
  dial = owner.RequireChild(names.dial).GetTransform();
  SetPage(page);
  LayOut();  // also if a script has locked it already
}

void XSkillDragContainer::SetPage(int32_t number) {
  page = number;
  isSettling = false;
  if (!dial) return;
  dial->SetLocalEulerAngles({});
  if (pageMarks[0]) pageMarks[0]->SetActive(page != 2);
  if (pageMarks[1]) pageMarks[1]->SetActive(page == 2);
  if (dragable) LayOut();
}

void XSkillDragContainer::SetDragable(bool on) {
  if (on == dragable) return;
  dragable = on;
  if (dragable) LayOut();
}

void XSkillDragContainer::OnDragBegan(const Pointer& pointer) {
  if (!dial || !IsRunning()) return;
  finger = pointer.id;
  place = PlaceOf(pointer);
  isSettling = false;
  LuaGameState::Instance().skillDragState = 1;
  if (dragable) TurnTo(0);
}

void XSkillDragContainer::OnDragged(const Pointer& pointer) {
  if (!dial || pointer.id != finger) return;
  const std::optional<Vector2> next = PlaceOf(pointer);
  if (!next) return;
  const Vector2 way = *next - place.value_or(*next);
  place = next;
  if (!dragable) return;
  const float step = std::abs(way.x) < std::abs(way.y) ? way.y : way.x;
  const float angle = WrapDegrees(dial->GetLocalEulerAngles().z - DegreesPerUnit * step);
  if (StepsAt(angle)) TurnTo(angle);
}

void XSkillDragContainer::OnDragEnded(const Pointer& pointer) {
  if (pointer.id == finger) EndDrag();
}

std::optional<Vector2> XSkillDragContainer::PlaceOf(const Pointer& pointer) const {
  if (!area) return std::nullopt;
  const std::optional<Vector2> point = UiRect::Of(*area).ScreenToLocal(pointer.position, pointer.pressCamera);
  return point && std::isfinite(point->x) && std::isfinite(point->y) ? point : std::nullopt;
}

void XSkillDragContainer::EndDrag() {
  constexpr float PageTurn = 10;  // degrees beyond which the dial runs on
  if (!std::exchange(finger, std::nullopt)) return;
  LuaGameState::Instance().skillDragState = 0;
  if (!dial) return;
  settleStart = SignedDegrees(dial->GetLocalEulerAngles().z);
  const float turned = std::abs(settleStart);
  settleGoal = turned > PageTurn && turned < MostTurn ? std::copysign(MostTurn, settleStart) : 0;
  settleSeconds = 0;
  isSettling = true;
}

void XSkillDragContainer::OnFrame() {
  constexpr float WholeSettle = 0.5f;  // seconds
  if (!isSettling || !dragable) return;
  settleSeconds += EnginePropUtils::Instance().deltaTime;
  if (settleSeconds < WholeSettle) return TurnTo(Lerp(settleStart, settleGoal, settleSeconds / WholeSettle));
  if (settleGoal != 0) return SetPage(page == 1 ? 2 : 1);
  isSettling = false;
  TurnTo(0);
}

void XSkillDragContainer::TurnTo(float angle) {
  if (!dial) return;
  dial->SetLocalEulerAngles({0, 0, angle});
  LayOut();
}

// A button that comes or goes runs scripts, and those may turn the page. So each one asks anew.
void XSkillDragContainer::LayOut() {
  for (int skill = 0; skill < SkillCount; ++skill) PlaceButton(skill);
}

void XSkillDragContainer::PlaceButton(int skill) const {
  const std::optional<int> steps = dial ? StepsAt(dial->GetLocalEulerAngles().z) : std::nullopt;
  const Ref<SceneObject> button = buttons[skill];
  if (!steps || !button) return;
  const Spot spot = SpotOf(skill, page, *steps);
  if (const Ref<SceneObject> anchor = anchors[spot.anchor])
    button->GetTransform().SetPosition(anchor->GetTransform().GetPosition());
  button->SetActive(spot.isInSight);
}
