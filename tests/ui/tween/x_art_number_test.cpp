/*
 * Drives an XArtNumber through Lua and checks the pictures it lays out for a text: their places,
 * reuse, scale and alpha, and what becomes of them after copying, destruction and scripted
 * callbacks. The fixture puts templates below the child "item"; a test then calls Create, which
 * adds the component and hands it to Lua as the global "number". Look reads the row of visible
 * pieces, LookAt a single piece, and Play records the digit 1 frame by frame. Calls of the Lua
 * function "done" pile up until TakeCalls empties them.
 */
#include "ui/tween/x_art_number.h"

#include <fmt/format.h>

#include "platform/ui/ui_rect.h"
#include "support/near.h"
#include "support/run_case.h"
#include "support/script_test.h"

namespace {
using namespace platform;
using testing::ElementsAre;

// Digits are 20 wide and 30 high, "¥" is 40 wide. The widget is 50 high, as it
// stretches with its panel, and leaves 2 between its pieces.
struct ArtNumbers : test::ScriptTest {
  ArtNumbers() {
    RunMain("function done() Record('done') end");
    for (const char* name : {"digit_1", "digit_2", "digit_3", "digit_-"}) AddPiece(name, *item, {20, 30});
    AddPiece("yen_¥", *item, {40, 30});
    UiRect& rect = UiRect::Of(*object);
    rect.SetAnchorMin({0.5f, 0});
    rect.SetAnchorMax({0.5f, 1});
    // The anchors meet in x and span the panel in y, so the width is the size delta itself, while
    // the height is the panel's 100 less 50.
    rect.SetSizeDelta({0, -50});
  }

  static SceneObject& AddPiece(std::string_view name, SceneObject& parent, Vector2 size) {
    SceneObject& piece = *SceneObject::Create(name, parent);
    piece.Add<Image>();
    UiRect::Of(piece).SetSizeDelta(size);
    return piece;
  }

  void Create() {
    number = object->Add<XArtNumber>();
    LuaDriver::Instance()->GetState().Globals().Set("number", number);
    EXPECT_EQ(Run("number:SetXGap(2)"), "");
  }

  // Gives the script's result or its error as text, so "" means that it ran through and returned
  // nothing.
  static std::string Run(std::string_view script) {
    return test::RunCase(LuaDriver::Instance()->GetState(), script);
  }

  // "1@0 2@22": the visible pieces by their places.
  std::string Look() const {
    std::vector<std::pair<float, std::string>> pieces;
    for (const Ref<SceneObject>& child : object->GetChildren()) {
      // A piece with a scale of zero counts as hidden, though it is still a child.
      if (child->GetTransform().GetLocalScale() == Vector3()) continue;
      // Without an underscore find() gives npos, and npos + 1 wraps to 0, so "head" keeps its
      // whole name while "digit_1" becomes "1".
      const std::string& name = child->GetName();
      pieces.emplace_back(UiRect::Of(*child).GetAnchoredPosition().x, name.substr(name.find('_') + 1));
    }
    // The order of the children need not be that of the places, so sort by x.
    std::ranges::sort(pieces);
    std::string look;
    for (const auto& [x, name] : pieces) look += fmt::format("{}{}@{}", look.empty() ? "" : " ", name, x);
    return look;
  }

  std::string LookAt(std::string_view character) const {
    const Ref<SceneObject> digit = object->FindChild(character);
    return fmt::format("{}/{}", digit->GetTransform().GetLocalScale().x, digit->Get<Image>()->GetColor().a);
  }

  // The scale and the alpha of the digit 1 now and after each frame. "!" says that the completion function
  // was called.
  std::string Play(int frames) {
    std::string trace = LookAt("digit_1");
    for (int i = 0; i < frames; ++i) {
      Step(0.125);
      trace += ' ' + LookAt("digit_1");
      for (size_t calls = TakeCalls().size(); calls > 0; --calls) trace += '!';
    }
    return trace;
  }

  // The order of these members matters: the templates' parent "item" is created inside the object.
  Ref<SceneObject> object =
      SceneObject::Create("coins", UiRect::Of(*SceneObject::Create("panel")).GetOwner());
  const Ref<SceneObject> item = SceneObject::Create("item", object);
  Ref<XArtNumber> number;
};

TEST_F(ArtNumbers, PlaceTheirCharactersInALine) {
  AddPiece("_head", *object, {10, 10});
  AddPiece("_end", *object, {6, 10});
  object->FindChild("_head")->SetName("head");
  object->FindChild("_end")->SetName("end");
  Create();
  EXPECT_EQ(Run("number:SetNumber(-12)"), "");
  // The head is 10 wide, so the minus sign starts at 10 + 2 = 12; each character then adds 20 + 2,
  // which puts the end at 78.
  EXPECT_EQ(Look(), "head@0 -@12 1@34 2@56 end@78");
  // The width counts a gap after the last piece too: 78 + 6 + 2 = 86. The height's delta must
  // stay, or the widget would no longer stretch with its panel.
  EXPECT_EQ(UiRect::Of(*object).GetSizeDelta(), Vector2(86, -50));
  // Centred in the height: (50 - 30) / 2 = 10 below the top.
  EXPECT_EQ(UiRect::Of(*object->FindChild("digit_1")).GetAnchoredPosition().y, -10);
  EXPECT_EQ(Run("number:SetNumberDontChangeY(1)"), "");
  EXPECT_EQ(UiRect::Of(*object->FindChild("digit_1")).GetAnchoredPosition().y, 0);
  EXPECT_EQ(Run("number:SetString('¥3')"), "");
  // The yen sign takes 40 + 2, so the 3 stands at 12 + 42 = 54.
  EXPECT_EQ(Look(), "head@0 ¥@12 3@54 end@76");
}

TEST_F(ArtNumbers, MakeNoNewObjectsForCharactersThatTheyHaveShown) {
  Create();
  EXPECT_EQ(Run("number:SetNumber(123)"), "");
  const int32_t size = object->GetTreeSize();
  for (const char* text : {"321", "12", "-3", "132", ""}) {
    EXPECT_EQ(Run(fmt::format("number:SetString('{}')", text)), "");
    EXPECT_LE(object->GetTreeSize(), size + 1) << text;  // the minus sign
  }
  EXPECT_EQ(Look(), "");

  EXPECT_EQ(Run("number:UseObjectPool(false) number:SetNumber(12) number:SetNumber(1)"), "");
  EXPECT_EQ(Look(), "1@0");
  // The pooled 1, 2, 3 and minus sign make size + 1, and the digit made afresh for the last text
  // adds one. The two made for 12 must be gone, or the tree would be larger still.
  EXPECT_EQ(object->GetTreeSize(), size + 2);
}

TEST_F(ArtNumbers, KeepTheirTextIfACharacterOfTheNextHasNoTemplate) {
  Create();
  EXPECT_EQ(Run("number:SetNumber(12) number:SetNumber(37)"), "");
  EXPECT_THAT(TakeLog(), test::Lines("content: 37"));
  EXPECT_EQ(Look(), "1@0 2@22");

  // Here the bad text waits for the scaling to end and fails only then; it must not block the 32
  // that follows.
  EXPECT_EQ(Run("number:SetFromToScaleOnce(1, 2, 0.125, nil) number:SetNumber(37)"), "");
  Step(0.125, 3);
  EXPECT_EQ(Run("number:SetNumber(32)"), "");
  EXPECT_EQ(Look(), "3@0 2@22");
}

TEST_F(ArtNumbers, SwellAndFade) {
  Create();
  struct Case {
    const char* start;
    // Scale/alpha entries, the first from before any frame. Steps of 0.125 s are exact in binary,
    // so the numbers can be compared as text.
    const char* trace;
  };
  // The cases share one widget and depend on their order. The scale of 2 left by one case is where
  // the next fade starts, SetPingPongTime(1) still sends the later SetFromToScale into a second
  // run, and the easing of OnceOutQuad persists: halfway it gives 1 - 0.5 * 0.5 = 0.75, hence
  // 1.75.
  const Case cases[] = {
      {"SetFromToScaleOnce(0.5, 2.5, 0.5, done)", "0.5/1 1/1 1.5/1 2/1 2.5/1! 2.5/1"},
      {"SetFromToScale(1, 2, 0.25, 4, done)", "1/1 1.5/1 2/1! 2/1"},
      {"SetPingPongTime(1) number:SetFromToScale(1, 2, 0.25, 4, done)", "1/1 1.5/1 2/1! 1.5/1 1/1 1/1"},
      {"SetFromToScale(1, 2, 0, 4, done)", "1/1 2/1! 1/1 1/1"},
      {"SetFromToScaleOnce(1, 2, 0, done)", "1/1 2/1! 2/1"},
      {"SetNumberAhpla('', 0.25, 1, 0, 0.25, done)", "2/1 2/1 2/1 2/0.5 2/0! 2/0"},
      {"ForceSetScale()", "1/1 1/1"},
      {"SetNumberAhpla('', 0.125, 0, 1, 0, done)", "1/0 1/0 1/1! 1/1"},
      // They share the function, and the duration of the last.
      {"SetFromToScaleOnce(1, 2, 0.25, nil) number:SetNumberAhpla('', 0, 0, 1, 0.5, done)",
       "1/0 1.25/0.25 1.5/0.5 1.75/0.75 2/0.75! 2/1 2/1"},
      {"OnceOutQuad(2, 0.25, done)", "1/1 1.75/1 2/1! 2/1"},
      {"SetFromToScaleOnce(1, 2, 0.25, done)", "1/1 1.75/1 2/1! 2/1"},  // still eased
      {"SetFromToScale(1, 2, 0.25, 2, done)", "1/1 1.75/1 2/1! 1.75/1 2/1"},
  };
  for (const auto& [start, trace] : cases) {
    SCOPED_TRACE(start);
    EXPECT_EQ(Run(fmt::format("number:SetNumber(1) number:{}", start)), "");
    // Each space in the trace stands for one frame, so the expected text also sets how long to
    // play.
    EXPECT_EQ(Play(static_cast<int>(std::ranges::count(std::string_view(trace), ' '))), trace);
  }
}

TEST_F(ArtNumbers, ShowTheLastTextThatHasWaitedOnceTheyHaveSwollen) {
  Create();
  EXPECT_EQ(Run("number:SetNumber(1) number:SetFromToScaleOnce(1, 2, 0.25, nil)"), "");
  // The 2 is overwritten while it waits, and ForceSetScale must not let the 13 through before the
  // 0.25 s are over.
  EXPECT_EQ(Run("number:SetNumber(2) number:SetNumber(13) number:ForceSetScale()"), "");
  Step(0.125);
  EXPECT_EQ(Look(), "1@0");
  Step(0.125);
  EXPECT_EQ(Look(), "1@0 3@22");
}

TEST_F(ArtNumbers, ShowATextThatTheyGotBeforeTheyWereEverActive) {
  object->SetActive(false);
  Create();
  EXPECT_EQ(Run("number:SetNumber(12)"), "");
  object->SetActive(true);
  Step();
  EXPECT_EQ(Look(), "1@0 2@22");
}

TEST_F(ArtNumbers, ReplaceTheCharactersThatTheyWereCopiedWith) {
  SceneObject::Create("frame_1", object);
  Create();
  EXPECT_EQ(Run("number:SetNumber(12)"), "");
  // The copy brings along the digits 1 and 2 as plain children, which its new component has to
  // recognise as characters and remove, while frame_1 is not its own.
  object = SceneObject::Copy(*object, object->GetParent());
  object->Get<XArtNumber>()->SetNumber(3);
  EXPECT_TRUE(object->FindChild("frame_1"));
  // A bare name finds direct children; the templates of the same name are below "item" and do not
  // count.
  EXPECT_FALSE(object->FindChild("digit_1"));
  EXPECT_FALSE(object->FindChild("digit_2"));
}

TEST_F(ArtNumbers, AreAsNewWheneverTheyComeBack) {
  Create();
  EXPECT_EQ(Run("number:SetNumber(1) number:SetFromToScaleOnce(1, 2, 0, nil)"), "");
  Step();
  EXPECT_EQ(Run("number:SetNumberAhpla('', 0, 1, 0, 1, nil) number:SetNumber(2)"), "");
  Step();
  // The completion function swaps the texts just as the 2 has faded to 0, and brings back the 1
  // that was left at scale 2.
  EXPECT_EQ(Run("number:SetNumberAhpla('', 0, 1, 0, 0, function() number:SetNumber(1) end)"), "");
  Step();
  EXPECT_EQ(LookAt("digit_1"), "1/1");
  // A piece is put right by the time it lies in the pool, not just when it is shown again.
  EXPECT_EQ(LookAt("pool/digit_2"), "1/1");
}

TEST_F(ArtNumbers, ReplaceCharactersThatAScriptHasDestroyed) {
  Create();
  const auto show = [&](std::string_view further) {
    EXPECT_EQ(Run(fmt::format("number:SetNumber(12) {}", further)), "");
    EXPECT_EQ(Look(), "1@0 2@22");
    // The next call asks for the same text 12, so a widget that skipped unchanged texts would
    // leave the gap.
    DestroyNow(object->FindChild("digit_1"));
  };
  show("");
  // Both effects are still pending when the digit is destroyed, so the next frame meets a dead
  // piece.
  show("number:SetNumberAhpla('', 0, 1, 0, 0, nil) number:SetFromToScaleOnce(1, 1, 0, nil)");
  Step();
  EXPECT_EQ(Run("number:SetNumberAhpla('', 0, 1, 0, 0, nil) number:SetNumber(3)"), "");
  EXPECT_EQ(Look(), "3@0");
}

TEST_F(ArtNumbers, SurviveTheirCompletionFunctions) {
  for (const char* start : {"SetFromToScaleOnce(1, 2, 0, {})", "SetNumberAhpla('', 0, 0, 1, 0, {})"}) {
    SCOPED_TRACE(start);
    Create();
    const auto begin = [&](std::string_view deed) {
      EXPECT_EQ(Run("number:SetNumber(1) number:" + fmt::format(fmt::runtime(start), deed)), "");
    };
    // The completion function starts another run from within the first; that run must neither be
    // wiped by the first one's ending nor finish in the same frame.
    begin("function() number:" + fmt::format(fmt::runtime(start), "done") + " end");
    Step();
    EXPECT_THAT(TakeCalls(), ElementsAre());
    Step();
    EXPECT_THAT(TakeCalls(), ElementsAre("done()"));
    begin("function() number:DestroyNow() end");
    Step();
    // The component was destroyed in the middle of its own update. The next round of the loop adds
    // a new one to the same object.
    EXPECT_FALSE(number);
  }
}

TEST_F(ArtNumbers, NameWhatTheirLayoutLacks) {
  // Templates go by what follows the underscore, so other_1 clashes with digit_1.
  AddPiece("other_1", *item, {20, 30});
  Create();
  EXPECT_THAT(TakeLog(), test::Lines("coins has a second template like other_1"));
  SceneObject::Create("bare")->Add<XArtNumber>();
  EXPECT_THAT(TakeLog(), test::Lines("no child \"item\""));
}
}  // namespace
