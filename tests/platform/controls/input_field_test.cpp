/*
 * Checks how a text field takes typed letters and keys, reports changes, gives up the focus and
 * shows its text and caret. The fixture builds a field with a label of known letter size and
 * records its events as strings in one shared list. Tests focus the field, feed it strokes with
 * Play, and compare the text, the label or the recorded events. Play runs a frame, so events are
 * due once it returns.
 */
#include "platform/controls/input_field.h"

#include <fmt/ranges.h>

#include "platform/controls/button.h"
#include "platform/controls/panel_test.h"
#include "platform/input/mouse.h"
#include "platform/scene/description.h"
#include "platform/ui/pointers.h"
#include "support/allocations.h"

namespace platform {
namespace {
// A field whose label holds ten letters, each ten units wide, in two lines.
struct InputFields : PanelTest {
  // The members field and heard are declared further down but are initialised before this body
  // runs.
  InputFields() {
    field->GetOwner().Add<Image>();
    field->label = SceneObject::Create("label", field->GetOwner())->Add<Label>();
    field->label->SetFontSize(20);
    field->label->GetUiRect().SetSize({100, 50});
    field->valueChanged.Add(Listen("value"));
    field->editEnded.Add(Listen("end"));
  }

  Action<std::string_view> Listen(std::string_view event) {
    // The lambda shares ownership of the record, so it can outlast the fixture's own pointer. The
    // event name is kept as a view, so callers must pass something that lives as long, such as a
    // literal.
    return Action<std::string_view>::Of(canvas.Get(), [heard = heard, event](std::string_view text) {
      heard->push_back(fmt::format("{} {}", event, text));
    });
  }

  // Selects directly, so no finger places the caret and no frame passes.
  void Focus() { Pointers::Instance().Select(field->GetOwner()); }
  // All within a frame. The signs < > ^ $ # ~ are the keys Left, Right, Home, End, Backspace and Delete.
  static void Play(std::string_view strokes) {
    constexpr std::string_view Signs = "<>^$#~";
    // In the order of Signs, since the position of a sign there is the index here.
    constexpr Key Keys[] = {Key::Left, Key::Right, Key::Home, Key::End, Key::Backspace, Key::Delete};
    while (!strokes.empty()) {
      // Cuts off the run of letters before the next sign: "ab<c" is typed as "ab", then Left, then
      // "c". Without a further sign, find_first_of gives npos and the minimum takes all that is
      // left.
      const size_t length = std::min(strokes.find_first_of(Signs), strokes.size());
      Keyboard::Instance().Type(strokes.substr(0, length));
      if (length < strokes.size()) Keyboard::Instance().Press(Keys[Signs.find(strokes[length])]);
      strokes.remove_prefix(std::min(length + 1, strokes.size()));
    }
    Step();
  }
  // The text, with a bar where the caret stands, if the field still has the focus.
  std::string Read() const {
    // Lifts the rules that could refuse the bar. An unfocused field does not take it, so a missing
    // bar means a lost focus. The bar stays in the text and the rules stay lifted, so callers set
    // both anew.
    field->characterLimit = 0;
    field->readOnly = false;
    field->SetContentType(ContentType::Standard);
    Play("|");
    return field->GetText();
  }

  const Ref<InputField> field = SceneObject::Create("field", panel)->Add<InputField>();
  const std::shared_ptr<std::vector<std::string>> heard = std::make_shared<std::vector<std::string>>();
};

TEST_F(InputFields, TakeTextsAndKeysAsTheirRulesSay) {
  using enum ContentType;
  struct Case {
    std::string_view before, strokes, after;
    ContentType type = Standard;
    LineType lines = LineType::Single;
    int32_t limit = 0;
    bool readOnly = false;
  };
  constexpr auto Single = LineType::Single, Submit = LineType::Submit, Newline = LineType::Newline;
  // Limits count letters, not bytes, and do not shorten a text that is too long already: "abcde"
  // with limit 3 refuses f, loses e and refuses g. In a whole number, "a1-2.3" leaves 123, as a
  // minus counts only at the start; Home and "-4" make -4123, and the 5 before the minus is
  // refused. Home and End keep to the caret's line. A read-only field still moves its caret. An
  // unknown content type behaves like the standard one.
  const Case cases[] = {
      {"", "ab<c", "ac|b"},
      {"丰é", "#x<~y", "丰y|"},
      {"ab", "~^#x", "x|ab"},
      {"ab", "<<<>>>>x", "abx|"},
      {"", "ab\ncd", "ab"},
      {"", "ab\ncd", "ab", Standard, Submit},
      {"ab\ncd", "^x$y\nz", "ab\nxcdy\nz|", Standard, Newline},
      {"ab\ncd", "^<$x^y", "y|abx\ncd", Standard, Newline},
      {"丰", "收年x", "丰收年|", Standard, Single, 3},
      {"abcde", "f#g", "abcd|", Standard, Single, 3},
      {"ab", "x#~<", "a|b", Standard, Single, 0, true},
      {"", "a1-2.3^-4^5", "|-4123", WholeNumber},
      {"", ".5.x-2^-.", "-|.52", Decimal},
      {"", "a_1 é收!", "a1é收|", LettersAndDigits},
      {"", "a 丰!", "a 丰!|", Password},
      {"", "a 丰!", "a 丰!|", static_cast<ContentType>(99)},
  };
  for (const auto& [before, strokes, after, type, lines, limit, readOnly] : cases) {
    field->SetText(before);
    field->SetContentType(type);
    field->lineType = lines;
    field->characterLimit = limit;
    field->readOnly = readOnly;
    Focus();
    Play(strokes);
    EXPECT_EQ(Read(), after) << before << " and " << strokes;
    // Gives up the focus, so that the next case starts with a fresh one and its caret at the end.
    Pointers::Instance().Select(nullptr);
  }
}

TEST_F(InputFields, TellEveryChangeAndTheEndOnce) {
  const Ref<CanvasGroup> group = canvas->GetOwner().Add<CanvasGroup>();
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"enter", [] { Play("\n"); }},
      {"a tap beside it",
       [] {
         Touches::Instance().Press(0, {1, 1});
       }},
      {"locked", [&] { field->interactable = false; }},
      {"locked by a group", [&] { group->interactable = false; }},
      {"disabled", [&] { field->SetEnabled(false); }},
      {"hidden", [&] { canvas->GetOwner().SetActive(false); }},
      {"destroyed", [&] { Destroy(field->GetOwner()); }},
  };
  for (const auto& [what, end] : ends) {
    // Undoes what the previous way of ending did. The destroyed field cannot be restored, so that
    // case has to stay last.
    field->interactable = group->interactable = true;
    field->SetEnabled(true);
    canvas->GetOwner().SetActive(true);
    field->SetText("");
    // Drops what setting the text has just reported.
    heard->clear();

    Tap(field->GetOwner());
    // Two letters within one frame make one event.
    Play("ab");
    // Moving the caret changes no text and must report nothing.
    Play("<>");
    Play("#");
    end();
    // Typed in the first frame after the end, when the field may not yet have run since it was
    // locked or hidden. The letter must not reach it.
    Play("c");
    Play("d");
    EXPECT_THAT(*heard, testing::ElementsAre("value ab", "value a", "end a")) << what;
    EXPECT_FALSE(Pointers::Instance().GetSelected()) << what;
    EXPECT_TRUE(!field || field->GetText() == "a") << what;
    Touches::Instance().Release(0);
    Step();
  }
}

TEST_F(InputFields, EndBeforeTheClickThatEndsThem) {
  const Ref<Button> send = SceneObject::Create("send", panel)->Add<Button>();
  send->GetOwner().Add<Image>();
  send->GetTransform().SetLocalPosition({150, 0, 0});
  send->clicked.Add(Action<>::Of(canvas.Get(), [heard = heard] { heard->push_back("click"); }));
  Focus();
  // Move, press and release all fall into one frame, yet the field has to report its end before
  // the button reports the click. The text is empty, hence the blank after "end".
  Mouse::Instance().MoveTo(PixelOf(send->GetOwner(), {0.5f, 0.5f}));
  Mouse::Instance().Press(0);
  Mouse::Instance().Release(0);
  Step();
  EXPECT_THAT(*heard, testing::ElementsAre("end ", "click"));
}

TEST_F(InputFields, ListenersMayMeddle) {
  const std::tuple<const char*, std::function<void()>, std::vector<std::string>> cases[] = {
      {"with the text", [&] { field->SetText("A"); }, {"value a", "value A"}},
      {"with the focus", [] { Pointers::Instance().Select(nullptr); }, {"value a", "end a"}},
      {"with both", [&] { field->SetEnabled(false), field->SetText("A"); }, {"value a", "value A", "end A"}},
      {"with its life", [&] { DestroyNow(field->GetOwner()); }, {"value a", "end a"}},
  };
  for (const auto& [what, meddle, expected] : cases) {
    field->SetEnabled(true);
    field->SetText("");
    Focus();
    field->valueChanged.RemoveAll();
    // Added ahead of the recorder, so "value a" can precede "value A" only if a change made by a
    // listener is told after the others have heard the first one. The test for "a" keeps the
    // meddler from answering its own change.
    field->valueChanged.Add(Action<std::string_view>::Of(canvas.Get(), [meddle](std::string_view text) {
      if (text == "a") meddle();
    }));
    field->valueChanged.Add(Listen("value"));
    heard->clear();
    Play("a");
    EXPECT_EQ(*heard, expected) << what;
  }
}

TEST_F(InputFields, OnlyOneTakesWhatIsWritten) {
  const Ref<InputField> tapped = SceneObject::Create("tapped", panel)->Add<InputField>(),
                        chosen = SceneObject::Create("chosen", panel)->Add<InputField>();
  // Leaving the field for one object selects another from within that change. The inner choice has
  // to win, and the letter must go to that field alone.
  field->editEnded.Add(Action<std::string_view>::Of(
      canvas.Get(), [chosen](std::string_view) { Pointers::Instance().Select(chosen->GetOwner()); }));
  Focus();
  Pointers::Instance().Select(tapped->GetOwner());
  Play("a");
  EXPECT_EQ(tapped->GetText() + "/" + chosen->GetText(), "/a");
}

TEST_F(InputFields, ATapPutsTheCaretAtTheLetter) {
  // Letters are 10 wide in a label of 100, so 0.28 is 28 units, nearest to the gap after the third
  // letter. A tap right of a line's last letter puts the caret at the end of that line.
  const std::pair<Vector2, std::string_view> cases[] = {
      {{0.28f, 0.7f}, "abc|def\ngh"},
      {{0.02f, 0.7f}, "|abcdef\ngh"},
      {{0.9f, 0.95f}, "abcdef|\ngh"},
      {{0.12f, 0.1f}, "abcdef\ng|h"},
  };
  field->lineType = LineType::Newline;
  Everywhere([&] {
    for (const auto& [place, expected] : cases) {
      field->SetText("abcdef\ngh");
      // Read comes before the release, so the caret has to be in place as soon as the finger is
      // down.
      Press(field->label->GetOwner(), place);
      EXPECT_EQ(Read(), expected);
      Release();
    }
  });
}

TEST_F(InputFields, ShowThePartWithTheCaret) {
  // Each case goes on from the text and caret of the one before. Thirteen letters show their last
  // ten; after two are deleted, the view moves back to stay full. It stays put while the caret
  // moves inside it. With several lines, two rows fit, and long lines wrap.
  const std::tuple<LineType, std::string_view, std::string_view> cases[] = {
      {LineType::Single, "abcdefghijklm", "defghijklm"},
      {LineType::Single, "##", "bcdefghijk"},
      {LineType::Single, "<<<", "bcdefghijk"},
      {LineType::Single, "^", "abcdefghij"},
      {LineType::Single, "$", "bcdefghijk"},
      {LineType::Newline, "\nx y12345678\n", "y12345678\n"},
      {LineType::Newline, "<^<", "k\nx "},
  };
  Focus();
  for (const auto& [lines, strokes, shown] : cases) {
    field->lineType = lines;
    Play(strokes);
    EXPECT_EQ(field->label->GetText(), shown) << strokes;
  }
  Pointers::Instance().Select(nullptr);
  EXPECT_EQ(field->label->GetText(), "abcdefghijk") << "from its beginning";

  field->lineType = LineType::Single;
  field->SetText("123456789012\n3");
  Focus();
  // Fourteen characters, of which the last ten are shown, with the line break as a blank.
  EXPECT_EQ(field->label->GetText(), "56789012 3");
}

TEST_F(InputFields, TheCaretBlinksAndTheRestCostsNothing) {
  // Gives the x of the first corner of each graphic drawn at or below the label, or "nothing" for
  // one with an empty shape.
  const auto drawn = [&] {
    std::vector<std::string> places;
    for (const Ref<Graphic>& graphic : field->label->GetOwner().GetAllInChildren<Graphic>()) {
      if (!graphic->IsDrawn()) continue;
      const Geometry shape = graphic->GetShape();
      places.push_back(shape.vertices.empty() ? "nothing" : fmt::to_string(shape.vertices[0].position.x));
    }
    return fmt::to_string(fmt::join(places, " "));
  };
  EXPECT_EQ(drawn(), "nothing");
  Focus();
  // The label's left edge is at -50 and the caret starts one unit before its place; after two
  // letters that is -50 + 20 - 1 = -31.
  EXPECT_EQ(drawn(), "nothing -51");
  Play("ab");
  EXPECT_EQ(drawn(), "-50 -31");
  // This frame includes the change from a visible to a hidden caret.
  EXPECT_EQ(test::CountAllocations([] { Step(0.6); }), 0);
  EXPECT_EQ(drawn(), "-50 nothing");
  Step(0.5);
  EXPECT_EQ(drawn(), "-50 -31");
  Pointers::Instance().Select(nullptr);
  EXPECT_EQ(drawn(), "-50");
}

TEST_F(InputFields, CopiesShowWhatALayoutSays) {
  const Ref<SceneObject> layout = MakeTemplate(R"({
      "components": [{"type": "InputField", "fields": {
          "text": "<b>", "contentType": "Password", "lineType": "Submit", "characterLimit": 4,
          "label": "Text", "placeholder": "Hint"}}],
      "children": [{"name": "Text", "components": [{"type": "Label", "fields": {"obeysMarks": true}}]},
                   {"name": "Hint", "components": [{"type": "Image"}]}]})");
  const Ref<InputField> copy = SceneObject::Copy(*layout, canvas->GetOwner())->Get<InputField>();
  EXPECT_EQ(copy->label->GetText(), "***");
  EXPECT_FALSE(copy->placeholder->IsEnabled());
  copy->SetContentType(ContentType::Standard);
  EXPECT_EQ(copy->label->PlaceLetters().size(), 3) << "marks are letters here";
  Pointers::Instance().Select(copy->GetOwner());
  Play("xy");
  // The limit of 4 leaves room for one letter after the three of "<b>".
  EXPECT_EQ(copy->GetText(), "<b>x");
  Play("####\n");
  EXPECT_TRUE(copy->placeholder->IsEnabled());
  EXPECT_FALSE(Pointers::Instance().GetSelected());
}
}  // namespace
}  // namespace platform
