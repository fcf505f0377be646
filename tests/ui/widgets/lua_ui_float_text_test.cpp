/*
 * Checks how LuaUIFloatText sends the texts of labels on their way as copies that write with the
 * digits below the widget. The fixture builds these digits, and Add puts the component on the
 * widget and sets its way and callback. InitObjectPool makes copies ahead, ShowTextIteam hands
 * over a label, and Step passes frames of 0.1 s, after which Floating reads the places of the
 * copies. By default a text starts at x = 10 and moves by 10 a frame, so its place also tells how
 * long it has been moving.
 */
#include "ui/widgets/lua_ui_float_text.h"

#include "platform/ui/canvas_group.h"
#include "support/run_case.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using test::Lines, test::Raises;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

// A widget at (10, 20) in the world that can write "+" and digits. It moves texts by 100 to the right within
// a second, and shows one every 0.2 s.
struct LuaUIFloatTexts : ui::WidgetTest {
  LuaUIFloatTexts() : WidgetTest({"Awake"}) {
    widget.GetTransform().SetPosition({10, 20, 0});
    SceneObject& number = *SceneObject::Create("number", widget);
    SceneObject& item = *SceneObject::Create("item", number);
    for (const char* name : {"digit_+", "digit_1", "digit_2", "digit_3", "digit_4", "digit_5"})
      SceneObject::Create(name, item)->Add<Image>();
    number.Add<XArtNumber>();
    Step(0);
  }

  LuaUIFloatText& Add(FloatTextType type = FloatTextType::ExpAddFloat) {
    auto& texts = AddWidget<LuaUIFloatText>(widget, "LuaUIFloatText", "Gains");
    LuaDriver::Instance()->GetState().Globals().Set("texts", Ref(texts));
    texts.SetFloatType(type);
    Attribute("function() Record('arrived') end");
    return texts;
  }
  // callBack is Lua source. The script reaches the widget by the global that Add sets, so that has
  // to come first.
  static void Attribute(std::string_view callBack) {
    LuaDriver::Instance()->DoString(
        fmt::format("texts:SetFloatAttri(150, 1, {}, {{x = 100, y = 0, z = 0}}, 1)", callBack));
  }
  static Ref<Label> Write(std::string_view text) {
    const Ref<Label> label = SceneObject::Create("label")->Add<Label>();
    label->SetText(text);
    return label;
  }

  // Such as "+5@30", by the place along x, for all that is on its way.
  std::vector<std::string> Floating() const {
    std::vector<std::string> all;
    for (const Ref<SceneObject>& copy : widget.GetChildren()) {
      const Ref<XArtNumber> number = copy->GetInChildren<XArtNumber>();
      const Vector3 place = copy->GetTransform().GetLocalPosition();
      // Passes over the template and the copies that lie at (-1000, -1400), which have nothing on
      // its way. Below, the last letter of a piece's name is its character, so "digit_+" gives
      // "+".
      if (copy->GetName() == "number" || place == Vector3{-1000, -1400, 0}) continue;
      std::string text;
      for (const Ref<SceneObject>& piece : number->GetOwner().GetChildren())
        if (piece->GetName().starts_with("digit")) text += piece->GetName().back();
      if (!text.empty()) all.push_back(fmt::format("{}@{:.0f}", text, place.x));
    }
    return all;
  }

  SceneObject& widget = *SceneObject::Create("gains", panel);
};

TEST_F(LuaUIFloatTexts, FloatAwayOneAfterTheOther) {
  LuaUIFloatText& texts = Add();
  EXPECT_THAT(TakeCalls(), IsEmpty());
  texts.InitObjectPool(2);
  for (const char* text : {"+1", "+2"}) texts.ShowTextIteam(Write(text));
  std::vector<std::string> moments;
  for (int i = 0; i < 14; ++i) {
    Step();
    moments.push_back(fmt::format("{}{}", fmt::join(Floating(), " "), TakeCalls().empty() ? "" : " arrived"));
  }
  // The first text is seen from the second frame on, the second one two frames later. Each is seen
  // in ten frames, from 20 to 110, and is gone in the next, in which its callback is heard.
  EXPECT_THAT(moments, ElementsAre("", "+1@20", "+1@30", "+1@40 +2@20", "+1@50 +2@30", "+1@60 +2@40",
                                   "+1@70 +2@50", "+1@80 +2@60", "+1@90 +2@70", "+1@100 +2@80",
                                   "+1@110 +2@90", "+2@100 arrived", "+2@110", " arrived"));
  // Alpha falls from 1 to 0 within three seconds: 11 of the 14 frames lie after the start of the
  // second text, which leaves 1 - 0.367 = 0.633.
  EXPECT_NEAR(widget.Get<CanvasGroup>()->alpha, 1 - 1.1f / 3, 1e-3f);  // since the second text
}

TEST_F(LuaUIFloatTexts, MakeNoNewObjectsAfterTheFirstRound) {
  LuaUIFloatText& texts = Add();
  texts.InitObjectPool(1);
  const std::vector labels{Write("+1"), Write("+22"), Write("+1")};
  const auto play = [&] {
    for (const Ref<Label>& label : labels) {
      texts.ShowTextIteam(label);
      Step(0.1, 3);
    }
    EXPECT_THAT(Floating(), SizeIs(3));
    Step(0.1, 12);
    EXPECT_THAT(Floating(), IsEmpty());
  };
  // Takes the distance between the ids of two marks as a measure of the objects made between them.
  // The marks themselves count too, hence the comparison with a run that does nothing.
  const auto countMade = [](const auto& during) {
    const int32_t before = SceneObject::Create("mark")->GetInstanceId();
    during();
    return SceneObject::Create("mark")->GetInstanceId() - before;
  };
  // This round may still make what the pool of one copy lacks for three texts; only the next is
  // measured.
  play();
  EXPECT_EQ(countMade(play), countMade([] {}));
}

TEST_F(LuaUIFloatTexts, LoseTextsOnceTooManyWait) {
  LuaUIFloatText& texts = Add();
  texts.InitObjectPool(2);
  // The first is on its way at once. With the fifth three wait, and it is lost with the oldest of them.
  for (const char* text : {"1", "2", "3", "4", "5"}) texts.ShowTextIteam(Write(text));
  Step(0.1, 8);
  // Since "2" was lost, "3" takes its turn two frames behind "1". Three texts float at once
  // although the pool began with two copies.
  EXPECT_THAT(Floating(), ElementsAre("1@80", "3@60", "4@30"));
}

TEST_F(LuaUIFloatTexts, WaitWhileTheWidgetIsHidden) {
  LuaUIFloatText& texts = Add();
  texts.InitObjectPool(2);
  const int32_t children = widget.GetChildCount();
  widget.SetActive(false);
  for (const char* text : {"1", "2", "3", "4", "5"}) {
    texts.ShowTextIteam(Write(text));
    Step(0.1, 3);
  }
  widget.SetActive(true);
  Step(0.1, 5);
  // The fifteen hidden frames are longer than the second a text needs, yet "2" and "3" are still
  // near their start, so they move only while the widget shows.
  EXPECT_THAT(Floating(), ElementsAre("2@40", "3@20"));
  EXPECT_EQ(widget.GetChildCount(), children);
}

TEST_F(LuaUIFloatTexts, PassOverATextThatIsGone) {
  LuaUIFloatText& texts = Add();
  const Ref<Label> gone = Write("1");
  for (const Ref<Label>& text : {gone, Write("2")}) texts.ShowTextIteam(text);
  texts.InitObjectPool(1);
  DestroyNow(gone);
  Step(0.1, 4);
  // The missing label still uses up its turn: "2" is at 20 in the fourth frame, like the second
  // text in FloatAwayOneAfterTheOther.
  EXPECT_THAT(Floating(), ElementsAre("2@20"));
}

TEST_F(LuaUIFloatTexts, MakeCopiesThatHoldNoOthers) {
  LuaUIFloatText& texts = Add();
  // Taken before there are copies, so that a copy with others inside would be larger.
  const int size = widget.GetTreeSize();
  texts.InitObjectPool(3);
  texts.InitObjectPool(1);
  std::vector<std::string> names;
  for (const Ref<SceneObject>& child : widget.GetChildren()) {
    names.push_back(child->GetName());
    EXPECT_LE(child->GetTreeSize(), size);
    EXPECT_FALSE(child->Get<LuaUIFloatText>());
  }
  // The second call adds to the copies of the first and counts from "0" again.
  EXPECT_THAT(names, ElementsAre("number", "0", "1", "2", "0"));
}

TEST_F(LuaUIFloatTexts, LeaveNothingBehind) {
  const size_t objects = Object::Count();
  // Made after the objects were counted, so the widget has to go as well for the numbers to match.
  const Ref<SceneObject> copy = SceneObject::Copy(widget, panel);
  auto& texts = AddWidget<LuaUIFloatText>(*copy, "LuaUIFloatText", "Gains");
  texts.SetFloatType(FloatTextType::PowerAddFloat);
  texts.InitObjectPool(2);
  DestroyNow(copy);
  Step();
  EXPECT_EQ(Object::Count(), objects);
}

TEST_F(LuaUIFloatTexts, NeedATypeAndAnArtNumber) {
  LuaUIFloatText& texts = Add(FloatTextType::None);
  texts.InitObjectPool(3);
  EXPECT_THAT(TakeLog(), Lines("floatTextType: None you have not set floatTextType!!"));
  texts.SetFloatType(FloatTextType::StaticFloat);
  texts.ShowTextIteam(Write("1"));
  Step(0.1, 3);
  EXPECT_THAT(Floating(), IsEmpty());

  DestroyNow(widget.FindChild("number"));
  texts.InitObjectPool(1);  // which shows none

  texts.SetFloatType(FloatTextType::ExpAddFloat);
  EXPECT_THAT([&] { texts.InitObjectPool(-1); }, Raises("\"gains\" cannot have -1 copies"));
  EXPECT_THAT([&] { texts.ShowTextIteam(Write("1")); }, Raises("\"gains\" has no XArtNumber"));
}

// The widget is filled again, hidden or destroyed when a text arrives, and its scripts may have ended by
// then.
TEST_F(LuaUIFloatTexts, BearWhatTheirCallbackDoes) {
  // The last deed destroys the widget, so this is a Ref, and that deed has to stay at the end of
  // the list.
  const Ref<LuaUIFloatText> texts = Add();
  for (const char* deed : {"texts:InitObjectPool(20)", "texts.Visible = false texts.Visible = true",
                           "for _, copy in ipairs(texts.owner:GetChildren()) do copy:DestroyNow() end",
                           "error('no luck')", "texts.owner:DestroyNow()"}) {
    SCOPED_TRACE(deed);
    Attribute(fmt::format("function() {} end", deed));
    for (const char* text : {"1", "2", "3"}) texts->ShowTextIteam(Write(text));
    Step(0.1, 20);
    // Of the deeds only error('no luck') begins with "e". It is logged once for each of the three
    // texts, so a failing callback does not hold up the next.
    EXPECT_THAT(TakeLog(), SizeIs(deed[0] == 'e' ? 3 : 0));
  }
}

TEST_F(LuaUIFloatTexts, MoveAndWriteAsTheyAreTold) {
  LuaUIFloatText& texts = Add();
  texts.SetFloatAttri(0, 1, {}, {100, 0, 0}, ui::TweenMode::InQuad);
  widget.SetActive(false);
  texts.InitObjectPool(1);
  texts.ShowTextIteam(Write("+1"));
  Step();
  widget.SetActive(true);
  Step(0.1, 6);
  // The first of the six frames only starts the text, so half of its second has passed. InQuad
  // makes that 0.5 * 0.5 = 0.25 of the way: 10 + 25 = 35. The hidden frame does not count.
  EXPECT_THAT(Floating(), ElementsAre("+1@35"));
  const Ref<SceneObject> number = widget.FindChild("0/number");
  // Two characters, "+" and "1", each take 100 - 5, which makes 190.
  EXPECT_EQ(UiRect::Of(*number).GetSizeDelta().x, 2 * (100 - 5));
}

TEST_F(LuaUIFloatTexts, HaveRecordsThatScriptsMake) {
  EXPECT_EQ(test::RunCase(LuaDriver::Instance()->GetState(), R"(
    local object = SceneObject.Create('copy')
    local item = LuaUIFloatTextItem.New(object, 3, true, object.transform, FloatTextType.PowerAddFloat)
    return item.GO == object, item.Index, item.IsShow, item.Trans == object.transform, item.TextType, item.ItemText)"),
            "true 3 true true 5 nil");
}
}  // namespace
