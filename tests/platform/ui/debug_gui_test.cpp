/*
 * Drives an immediate-mode interface, whose controls last as long as somebody draws them, with
 * simulated mouse and keyboard input. Draw listens to gui.drawing and issues a button and up to
 * two fields; the input helpers Step after each action, so that a frame has handled it before a
 * test reads the clicks, the texts or the focus.
 */
#include "platform/ui/debug_gui.h"

#include "platform/controls/button.h"
#include "platform/controls/panel_test.h"
#include "platform/core/display.h"
#include "platform/input/mouse.h"
#include "platform/ui/pointers.h"

namespace platform {
namespace {
using testing::ElementsAre, testing::IsEmpty;

// A button and two fields, which somebody draws as long as he wants to.
struct DebugGuis : PanelTest {
  static constexpr Rect ButtonPlace{10, 10, 40, 20}, FirstPlace{10, 40, 100, 20},
      SecondPlace{10, 60, 100, 20};

  DebugGuis() {
    gui.drawing.Add(Action<>::Of(canvas.Get(), [this] { Draw(); }));
    Step();
  }

  void Draw() {
    if (gui.Button(ButtonPlace, "go")) ++clicks;
    gui.TextField("first", FirstPlace, first, [this](Key key) {
      if (key != Key::Enter) return;
      // Empties the text while the field is still writing into it, and does so before the throw,
      // so a failed line does not stay behind.
      heard.push_back(std::exchange(first, ""));
      if (heard.back() == "fail") throw Error("it failed");
    });
    if (hasSecond) gui.TextField("second", SecondPlace, second, [](Key) {});
  }

  // Of the upper left corner of a box and what lies right and below.
  static Vector2 PixelIn(Rect place) {
    // Places count y from the top, the mouse from the bottom: on a display 720 high, the place
    // {10, 40} gives the pixel {11, 679}.
    return {place.x + 1, static_cast<float>(Display::Instance().height) - place.y - 1};
  }
  static void Press(Rect place) {
    Mouse::Instance().MoveTo(PixelIn(place));
    Mouse::Instance().Press(0);
    Step();
  }
  static void Release(Rect place) {
    Mouse::Instance().MoveTo(PixelIn(place));
    Mouse::Instance().Release(0);
    Step();
  }
  static void Click(Rect place) {
    Press(place);
    Release(place);
  }
  static void Type(std::string_view text) {
    Keyboard::Instance().Type(text);
    Step();
  }
  std::vector<std::string> ListTexts() const {
    std::vector<std::string> texts;
    for (const DebugGui::Element& element : gui.GetElements()) texts.push_back(element.text);
    return texts;
  }

  DebugGui& gui = DebugGui::Instance();
  int clicks = 0;
  bool hasSecond = true;
  std::string first, second;
  std::vector<std::string> heard;
};

TEST_F(DebugGuis, AClickBeginsAndEndsOnTheButton) {
  const std::tuple<Rect, Rect, int> cases[] = {
      {ButtonPlace, ButtonPlace, 1}, {ButtonPlace, FirstPlace, 0}, {FirstPlace, ButtonPlace, 0}};
  for (const auto& [from, to, expected] : cases) {
    clicks = 0;
    Press(from);
    EXPECT_EQ(clicks, 0);
    Release(to);
    // One more frame, after which a click must still count just once.
    Step();
    EXPECT_EQ(clicks, expected);
  }
}

TEST_F(DebugGuis, TheFieldInFocusTakesWhatIsWritten) {
  Type("a");
  EXPECT_FALSE(gui.HasFocus());
  Click(FirstPlace);
  Type("bc");
  // Puts the cursor between b and c, so d lands there. The bar in the listed text marks the cursor
  // and shows in the focused field alone.
  Keyboard::Instance().Press(Key::Left);
  Type("d");
  EXPECT_THAT(ListTexts(), ElementsAre("go", "bd|c", ""));
  Click(SecondPlace);
  Type("e");
  EXPECT_THAT(ListTexts(), ElementsAre("go", "bdc", "e|"));
  Click(ButtonPlace);
  Type("f");
  EXPECT_THAT(ListTexts(), ElementsAre("go", "bdc", "e"));
}

TEST_F(DebugGuis, AListenerMayChangeTheTextWhileItIsWritten) {
  Click(FirstPlace);
  // Arrives in a single frame: both line ends call the listener, which clears the text, and the
  // rest goes on in the emptied field.
  Type("one\ntwo\nth");
  EXPECT_THAT(heard, ElementsAre("one", "two"));
  EXPECT_EQ(first, "th");
}

TEST_F(DebugGuis, AFieldThatGoesTakesItsFocusAlong) {
  Click(SecondPlace);
  EXPECT_TRUE(gui.HasFocus());
  hasSecond = false;
  Step();
  EXPECT_FALSE(gui.HasFocus()) << "else nobody could steer the player any more";
}

TEST_F(DebugGuis, AFailureCostsOnlyTheRestOfThatTurn) {
  // Draws after Draw in the same frame. The throw skips the second field, yet "next" still
  // appears; a frame later all four elements are back and the focus has stayed.
  gui.drawing.Add(Action<>::Of(canvas.Get(), [this] { gui.Text({0, 0, 5, 5}, "next"); }));
  Click(FirstPlace);
  Type("fail\n");
  EXPECT_THAT(TakeLog(), test::Lines("it failed"));
  EXPECT_EQ(ListTexts().back(), "next");
  Type("x");
  EXPECT_THAT(ListTexts(), ElementsAre("go", "x|", "", "next"));
}

TEST_F(DebugGuis, WhatLiesBelowIsOutOfReach) {
  panel.Add<Image>();
  UiRect::Of(panel).FillParent();
  int clicksBelow = 0;
  panel.Add<platform::Button>()->clicked.Add(Action<>::Of(canvas.Get(), [&] { ++clicksBelow; }));
  const Rect beside = {200, 200, 10, 10};
  // The first click reaches the button below and makes one; the second lands on the debug button,
  // so the count stays at one.
  for (const auto& [place, expected] : {std::pair(beside, 1), std::pair(ButtonPlace, 1)}) {
    Press(place);
    EXPECT_TRUE(Pointers::Instance().IsOverUi(-1));
    Release(place);
    EXPECT_EQ(clicksBelow, expected);
  }
}
}  // namespace
}  // namespace platform
