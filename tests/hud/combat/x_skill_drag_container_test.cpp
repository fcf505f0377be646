#include "hud/combat/x_skill_drag_container.h"

#include <cmath>

#include "foundation/text/a10001.h"
#include "platform/controls/panel_test.h"
#include "platform/math/scalar.h"
#include "support/near.h"
#include "support/run_case.h"
#include "support/script_test.h"
#include "view/input/lua_game_state.h"

namespace {
using namespace platform;
using test::Lines;

// A wheel with all that it needs. Its anchors stand clockwise around the middle, from the left on.
struct SkillWheels : PanelIn<test::ScriptTest> {
  SkillWheels() {
    RunMain("");
    MakeChild(20233).Add<Image>();
    MakeChild(20234);
    for (int i = 0; i < XSkillDragContainer::AnchorCount; ++i) {
      const float angle = ToRadians(180 - 30 * static_cast<float>(i));
      const Vector2 place = Vector2{std::cos(angle), std::sin(angle)} * 100;
      anchors.push_back(&MakeChild(88, std::to_string(i + 1)).GetTransform());
      anchors.back()->SetLocalPosition({place.x, place.y, 0});
    }
    for (int i = 0; i < XSkillDragContainer::SkillCount; ++i)
      buttons.push_back(&MakeChild(87, std::to_string(i + 2)));
    MakeChild(89);
    MakeChild(91);
  }

  SceneObject& Child(int text) const { return *object.FindChild(a10001::GetString(text)); }
  SceneObject& MakeChild(int text, std::string_view number = {}) const {
    const std::string path = fmt::format("{}{}", a10001::GetString(text), number);
    const size_t slash = path.rfind('/');
    const Ref<SceneObject> parent = slash == path.npos ? object : object.FindChild(path.substr(0, slash));
    return Cover(path.substr(slash + 1), *parent);
  }

  XSkillDragContainer& AddWheel() const {
    XSkillDragContainer& wheel = *object.Add<XSkillDragContainer>();
    LuaDriver::Instance()->GetState().Globals().Set("wheel", Ref(wheel));
    return wheel;
  }
  float Angle() const { return Child(20234).GetTransform().GetLocalEulerAngles().z; }
  void SetAngle(float degrees) const { Child(20234).GetTransform().SetLocalEulerAngles({0, 0, degrees}); }

  // The anchor of each skill, and the skills that are hidden: "0 1 2 3 4 5 6 7, 5 6 7".
  std::string Layout() const {
    std::vector<int> places, hidden;
    for (int skill = 0; skill < XSkillDragContainer::SkillCount; ++skill) {
      const auto isThere = [&](const Transform* anchor) {
        return Distance(anchor->GetPosition(), buttons[skill]->GetTransform().GetPosition()) < 0.01f;
      };
      places.push_back(static_cast<int>(std::ranges::find_if(anchors, isThere) - anchors.begin()));
      if (!buttons[skill]->IsActive()) hidden.push_back(skill);
    }
    return fmt::format("{}, {}", fmt::join(places, " "), fmt::join(hidden, " "));
  }
  // The page whose mark is shown, if its skills are there and the dial rests.
  int RestingPage() const {
    const bool isFirst = Child(89).IsActive();
    if (isFirst == Child(91).IsActive() || Angle() != 0) return 0;
    return Layout() == (isFirst ? FirstPage : SecondPage) ? 2 - isFirst : 0;
  }

  static Pointer Finger(int32_t id, Vector2 position) {
    Pointer pointer;
    pointer.id = id;
    pointer.position = position;
    return pointer;
  }
  // Begins a drag in the middle.
  void Grab(int32_t finger = 0) const {
    Press(object, {0.5f, 0.5f}, finger);
    MoveTo(object, {0.6f, 0.5f}, finger);
  }

  static constexpr std::string_view FirstPage = "0 1 2 3 4 5 6 7, 5 6 7";
  static constexpr std::string_view SecondPage = "4 5 6 7 0 1 2 3, 1 2 3";

  SceneObject& object = Cover("wheel", panel);
  std::vector<Transform*> anchors;
  std::vector<SceneObject*> buttons;
  int32_t& dragState = LuaGameState::Instance().skillDragState;
};

TEST_F(SkillWheels, PlaceTheirSkillsByPageAndAngle) {
  const struct {
    int page;
    float angle;
    std::string_view layout;
  } cases[] = {
      {1, 30, FirstPage},
      {1, 30.5f, "0 1 2 3 4 5 6 7, 0 6 7"},
      {1, 120, "0 1 2 3 4 5 6 7, 0 1 2"},
      {1, 330, "0 1 2 3 4 5 6 11, 4 5 6"},
      {1, 329.5f, "0 1 2 3 4 5 10 11, 3 4 5"},
      {1, 240, "0 1 2 3 8 9 10 11, 1 2 3"},
      {2, 90, "4 5 6 7 0 1 2 3, 3 4 5"},
      {2, 330, "8 9 10 11 0 1 2 3, 0 1 2"},
      {2, 240, "8 9 10 11 0 1 2 3, 5 6 7"},
      {3, 0, SecondPage},
  };
  XSkillDragContainer& wheel = AddWheel();
  for (const auto& [page, angle, layout] : cases) {
    wheel.SetPage(page);
    wheel.SetDragable(false);
    SetAngle(angle);
    wheel.SetDragable(true);
    EXPECT_EQ(Layout(), layout) << page << " at " << angle;
    EXPECT_EQ(Child(89).IsActive(), page != 2);
  }
}

TEST_F(SkillWheels, TurnThePageAfterAPartOfATurn) {
  const struct {
    float angle;
    bool turnsPage;
  } cases[] = {{0, false},   {5, false},  {10, false},    {10.5f, true}, {119, true}, {120, false},
               {240, false}, {241, true}, {349.5f, true}, {350, false},  {355, false}};
  const std::vector<double> frames[] = {{0.1, 0.1, 0.1, 0.05, 0.1}, {0.02, 0.5}, {0.3, 0.01, 2}};
  XSkillDragContainer& wheel = AddWheel();
  for (const auto& [angle, turnsPage] : cases) {
    for (const std::vector<double>& seconds : frames) {
      SCOPED_TRACE(fmt::format("{}, {}", angle, seconds));
      wheel.SetPage(1);
      Grab();
      SetAngle(angle);
      Release();
      for (const double frame : seconds) {
        EXPECT_TRUE(Child(89).IsActive());
        Step(frame);
      }
      EXPECT_EQ(RestingPage(), turnsPage ? 2 : 1);
    }
  }
}

// Whoever is in sight goes with the dial, and is not seen to leap, not even when the page turns.
TEST_F(SkillWheels, NeverMakeAButtonLeap) {
  AddWheel();
  for (const float angle : {15.0f, 345.0f, 15.0f, 345.0f}) {
    Grab();
    SetAngle(angle);
    Release();
    std::vector<std::optional<Vector3>> before(XSkillDragContainer::SkillCount);
    for (int frame = 0; frame < 60; ++frame) {
      for (int skill = 0; skill < XSkillDragContainer::SkillCount; ++skill) {
        const Vector3 place = buttons[skill]->GetTransform().GetPosition();
        const bool isShown = buttons[skill]->IsActive();
        if (isShown && before[skill]) {
          EXPECT_LT(Distance(place, *before[skill]), 10) << skill << " at " << Angle();
        }
        before[skill] = isShown ? std::optional(place) : std::nullopt;
      }
      EXPECT_TRUE(Angle() == 0 || (Angle() < 180) == (angle < 180)) << "it turns back";
      Step(0.01);
    }
    EXPECT_NE(RestingPage(), 0);
  }
}

TEST_F(SkillWheels, FollowTheFingerThatBeganLast) {
  XSkillDragContainer& wheel = AddWheel();
  const auto drag = [&](int32_t finger, Vector2 position) {
    wheel.OnDragged(Finger(finger, position));
    return std::lround(Angle());
  };
  wheel.OnDragBegan(Finger(1, {500, 300}));
  EXPECT_EQ(drag(1, {490, 305}), 14) << "to the left";
  EXPECT_EQ(drag(1, {491, 295}), 28) << "downward";
  EXPECT_EQ(drag(1, {NAN, 400}), 28);
  EXPECT_EQ(drag(1, {391, 295}), 28) << "too far";
  EXPECT_EQ(drag(1, {411, 295}), 0) << "from there";
  EXPECT_EQ(drag(1, {511, 295}), 0) << "too far the other way";
  EXPECT_EQ(drag(1, {511, 345}), 290) << "upward";

  wheel.OnDragBegan(Finger(2, {100, 100}));
  EXPECT_EQ(Angle(), 0);
  EXPECT_EQ(drag(1, {500, 345}), 0);
  wheel.OnDragEnded(Finger(1, {}));
  EXPECT_EQ(dragState, 1);
  EXPECT_EQ(drag(2, {90, 100}), 14);
  wheel.SetDragable(false);
  EXPECT_EQ(drag(2, {50, 100}), 14);
  wheel.SetDragable(true);
  EXPECT_EQ(drag(2, {40, 100}), 28);

  wheel.OnDragEnded(Finger(2, {}));
  Step(0.2);
  wheel.OnDragBegan(Finger(2, {}));
  Step(0.2, 5);
  EXPECT_EQ(RestingPage(), 1) << "the turn went on under the finger";
}

TEST_F(SkillWheels, TellScriptsWhetherTheyAreDragged) {
  const Ref<XSkillDragContainer> wheel = AddWheel();
  const struct {
    const char* how;
    std::function<void()> end;
  } ends[] = {
      {"released", [] { Release(); }},
      {"taken away", [] { Touches::Instance().Cancel(0), Step(); }},
      {"released while locked", [&] { wheel->SetDragable(false), Release(); }},
      {"a locked wheel", [] { Release(); }},
      {"hidden", [&] { panel.SetActive(false), wheel->OnDragBegan({}); }},
      {"off", [&] { wheel->SetEnabled(false); }},
      {"destroyed", [&] { DestroyNow(Ref(object)); }},
  };
  for (const auto& [how, end] : ends) {
    SCOPED_TRACE(how);
    Grab();
    EXPECT_EQ(dragState, 1);
    end();
    EXPECT_EQ(dragState, 0);
    Release();
    panel.SetActive(true);
    if (wheel) wheel->SetEnabled(true);
  }
}

TEST_F(SkillWheels, ObeyScripts) {
  panel.SetActive(false);
  AddWheel();
  const auto run = [](std::string_view script) {
    EXPECT_EQ(test::RunCase(LuaDriver::Instance()->GetState(), script), "");
  };
  run("wheel.dragable = false wheel:SetPage(2)");
  panel.SetActive(true);
  EXPECT_EQ(RestingPage(), 2);

  run("wheel.dragable = true");
  constexpr std::string_view Drag = R"(
    wheel:OnBeginDrag({position = {x = 500, y = 300}})
    wheel:OnDrag({position = {x = 480, y = 300}})
    wheel:OnEndDrag({}))";
  run(Drag);
  Step(0.2);
  run("wheel.dragable = false");
  Step(1);
  EXPECT_NE(Angle(), 0);
  run("wheel.dragable = true wheel:SetPage(1)");
  Step(0.1, 10);
  EXPECT_EQ(RestingPage(), 1) << "a turn went on";

  run("wheel.dragable = false wheel:SetPage(2)");
  run(Drag);
  Step(1);
  EXPECT_TRUE(Child(91).IsActive());
  EXPECT_EQ(Layout(), FirstPage);
  run("wheel.dragable = true");
  EXPECT_EQ(RestingPage(), 2);

  for (SceneObject* const hidden : {&Child(91), buttons[4]}) hidden->SetActive(false);
  run("wheel.dragable = true");
  EXPECT_FALSE(buttons[4]->IsActive());
  Grab();
  Release();
  Step(0.1, 10);
  EXPECT_FALSE(Child(91).IsActive()) << "shown though the page has not turned";
}

// Turns the page when its button comes into sight.
struct PageTurner : Component {
  void OnEnabled() override {
    if (wheel) wheel->SetPage(1);
  }
  Ref<XSkillDragContainer> wheel;
};

TEST_F(SkillWheels, BearWhatBecomesOfTheirChildren) {
  XSkillDragContainer& wheel = AddWheel();
  buttons[5]->Add<PageTurner>()->wheel = wheel;
  wheel.SetPage(2);
  EXPECT_EQ(RestingPage(), 1);

  Grab();
  for (const int text : {20234, 89, 91}) DestroyNow(Ref(Child(text)));
  MoveTo(object, {0.7f, 0.5f});
  Release();
  EXPECT_EQ(dragState, 0);
  wheel.SetPage(2);
}

TEST_F(SkillWheels, DoNothingWithoutAllTheirChildren) {
  DestroyNow(Ref(*buttons[3]));
  AddWheel().SetPage(2);
  EXPECT_THAT(TakeLog(), Lines("has no child \"Container_Skills/Container_Skill5\""));
  Grab();
  EXPECT_EQ(dragState, 0);
  Release();
  EXPECT_TRUE(Child(89).IsActive());
}
}  // namespace
