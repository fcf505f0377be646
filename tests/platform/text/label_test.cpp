/*
 * Tests how a label turns text into placed letters: its preferred size, the breaking of lines,
 * best fit, marks, and the rooms left for pictures. The cases count on simple measures: a narrow
 * letter is half its size wide, a wide one its full size, and a line is 1.2 times its size high.
 * Most tests set a text and the size of the rectangle and then compare cells from PlaceLetters. In
 * some tables a change stays in force for the cases after it.
 */
#include "platform/text/label.h"

#include <map>

#include "platform/ui/canvas.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
struct Labels : test::WorldTest {
  Labels() { label->SetFontSize(20); }

  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  const Ref<Label> label = SceneObject::Create("label", canvas->GetOwner())->Add<Label>();
};

// The preferred width is that of the lines before wrapping, the height that of the lines after it.
// At size 20 and half spacing a line is 12 high: "abcdef" in a width of 30 prefers 60 by 24. Wide
// letters begin at U+2E80, so the six letters of the second case make 3 * 10 + 3 * 20 = 90. A line
// takes the height of its largest size, even an empty one, and a break at the end opens another
// line.
TEST_F(Labels, MeasureTheirText) {
  label->SetLineSpacing(0.5f);
  const std::tuple<const char*, float, Vector2> cases[] = {
      {"", 100, {0, 12}},
      {"aé\u2E7F\u2E80中😀", 100, {90, 12}},
      {"abc\nabcd\n", 100, {40, 36}},
      {"abcdef", 30, {60, 24}},
      {"ab cd  efghi", 40, {120, 48}},
      {"中中", 5, {40, 24}},
      {"<b>a</b><size=40>b</size>\nc", 100, {30, 36}},
      {"ab <size=40>c</size> d", 40, {70, 36}},
      {"<size=40>\n\n</size>a", 100, {10, 60}},
      {"aa bb<quad name=a size=20 width=1 />cd", 50, {90, 24}},
  };
  for (const auto& [text, width, size] : cases) {
    label->SetText(text);
    label->GetUiRect().SetSize({width, 1});
    EXPECT_THAT(label->GetPreferredSize(), test::IsNear(size)) << text;
  }
  label->SetText("中中");
  label->GetUiRect().SetSize({5, 1});
  // Without wrapping the two letters stay on one line, although the width of 5 holds neither.
  label->SetOverflowsWidth(true);
  EXPECT_THAT(label->GetPreferredSize(), test::IsNear(Vector2{40, 12}));
}

TEST_F(Labels, ShowTheLinesThatFit) {
  label->SetOverflowsHeight(true);
  struct Case {
    std::function<void()> change;
    std::u32string lines;
    float size;
  };
  // The changes add up, so the order of the cases matters. At size 20 a line is 24 high and two
  // fit into 50. Best fit comes down to 13 for three lines, 46.8 high, as 14 would need 50.4. It
  // takes 16 for "abcde", which is then just 40 wide; a larger size would break the word. At size
  // 25 a line needs 30: a height of 50 shows one line, 60 exactly two, and 5 still shows the
  // first.
  const Case cases[] = {
      {[&] { label->SetText("ab cd  e中fghijklm"); }, U"ab/cd/e中/fghi/jklm", 20},
      {[&] { label->SetText("中中  \n\n中  "); }, U"中中/中  ", 20},
      {[&] { label->SetText("中中中\nab\nc"); }, U"中中/中/ab/c", 20},
      {[&] { label->SetOverflowsHeight(false); }, U"中中/中", 20},
      {[&] { label->SetOverflowsWidth(true); }, U"中中中/ab", 20},
      {[&] { label->SetBestFit(true); }, U"中中中/ab/c", 13},
      {[&] { label->SetText("中"); }, U"中", 40},
      {[&] { label->SetOverflowsWidth(false), label->SetText("abcde"); }, U"abcde", 16},
      {[&] { label->SetText("<size=10>a</size>"); }, U"a", 25},
      {[&] { label->SetBestFit(false), label->SetFontSize(25), label->SetText("a\nb\nc"); }, U"a", 25},
      {[&] {
         label->GetUiRect().SetSize({40, 60});
       },
       U"a/b", 25},
      {[&] {
         label->GetUiRect().SetSize({40, 5});
       },
       U"a", 25},
  };
  label->GetUiRect().SetSize({40, 50});
  for (const auto& [change, expected, size] : cases) {
    change();
    std::u32string lines;
    const std::vector<Letter> letters = label->PlaceLetters();
    for (size_t i = 0; i < letters.size(); ++i) {
      // A new height of the cell tells a new line. This works because the letters within a case
      // share one size; in mixed sizes the cells of one line differ in y. An empty line has no
      // letters and leaves no trace here.
      if (i > 0 && letters[i].cell.y != letters[i - 1].cell.y) lines += '/';
      lines += letters[i].character;
      EXPECT_EQ(letters[i].cell.height, size);
    }
    EXPECT_EQ(lines, expected);
  }
}

TEST_F(Labels, ObeyMarksAndShowBrokenOnesAsLetters) {
  struct Look {
    FontStyle style;
    float size;
    Color color;
    bool operator==(const Look&) const = default;
  };
  // The alpha of one half tells the two kinds of colour apart: "red" keeps the alpha of the label,
  // while #00FF00FF brings its own, 1.
  constexpr Color Plain{1, 1, 1, 0.5f};
  const std::map<char, Look> looks = {
      {'.', {FontStyle::Normal, 20, Plain}},        {'b', {FontStyle::Bold, 20, Plain}},
      {'i', {FontStyle::Italic, 20, Plain}},        {'x', {FontStyle::BoldItalic, 20, Plain}},
      {'L', {FontStyle::Normal, 28, Plain}},        {'r', {FontStyle::Normal, 20, {1, 0, 0, 0.5f}}},
      {'G', {FontStyle::Normal, 20, {0, 1, 0, 1}}},
  };
  struct Case {
    const char* text;
    const char* shown;  // each letter, and below it its look
    const char* looks;
  };
  // A mark left open holds to the end of the text. A closing mark counts only for the innermost
  // open one, so in "<b>a<i>b</b></i>c" the </b> shows as four letters in bold italic, and the c
  // is still bold. An unknown, malformed or oversized mark shows as letters, but a good mark
  // inside it is obeyed, as in "<color=red<b>a".
  const Case cases[] = {
      {"a<b>b<i>c</i>d</b>e", "abcde", ".bxb."},
      {"<color=red>a<color=#00FF00FF>b</color>c</color>d", "abcd", "rGr."},
      {"<size=28>a</size>b<i>c", "abc", "L.i"},
      {"<b>a<i>b</b></i>c", "ab</b>c", "bxxxxxb"},
      {"</b>a<u>", "</b>a<u>", "........"},
      {"<b x>a<b", "<b x>a<b", "........"},
      {"<size=0>", "<size=0>", "........"},
      {"<size=2x>", "<size=2x>", "........."},
      {"<size=513>", "<size=513>", ".........."},
      {"<color=dull>", "<color=dull>", "............"},
      {"<color=red<b>a", "<color=reda", "..........b"},
      {"<link=\"a\">", "<link=\"a\">", ".........."},
  };
  label->SetColor(Plain);
  label->SetOverflowsWidth(true);
  for (const auto& [text, shown, expected] : cases) {
    label->SetText(text);
    std::string letters, seen;
    for (const Letter& letter : label->PlaceLetters()) {
      letters += static_cast<char>(letter.character);
      const Look look{letter.style, letter.cell.height, letter.color};
      const auto known = std::ranges::find(looks, look, [](const auto& entry) { return entry.second; });
      // A look missing from the table becomes '?', which no expectation contains, so it fails with
      // a readable text.
      seen += known == looks.end() ? '?' : known->first;
    }
    EXPECT_EQ(letters, shown);
    EXPECT_EQ(seen, expected) << text;
  }
  label->SetObeysMarks(false);
  label->SetText("<b>a</b>");
  EXPECT_EQ(label->PlaceLetters().size(), 8);
}

// Other players write these marks.
TEST_F(Labels, LeaveRoomForPicturesOfASensibleSize) {
  label->SetOverflowsWidth(true);
  const std::tuple<const char*, const char*, Vector2> cases[] = {
      {"a<quad name=smile size=30 width=1.5 />b", "smile", {45, 30}},
      {"中<quad name=a size=1 width=2 size=30 width=1 />", "a size=1 width=2", {30, 30}},
      {"a<quad name= size=512 width=8 />", "", {4096, 512}},
  };
  for (const auto& [text, name, size] : cases) {
    label->SetText(text);
    const std::vector<PictureRoom> rooms = label->FindRooms();
    ASSERT_EQ(rooms.size(), 1) << text;
    EXPECT_EQ(rooms[0].name, name);
    // The place counts bytes of the UTF-8 text, not letters: after "中" it is 3. Among the letters
    // the picture takes one entry, here at index 1.
    EXPECT_EQ(rooms[0].place, std::string_view(text).find('<'));
    EXPECT_THAT(rooms[0].cell.Size(), test::IsNear(size));
    EXPECT_EQ(label->PlaceLetters().at(1).cell.Min(), rooms[0].cell.Min());
  }
  // Sizes go up to 512 and widths up to 8, both above zero, and size must come before width. These
  // texts are ASCII, so a refused mark shows exactly as many letters as the text has bytes.
  for (const char* values : {"a size=0 width=1", "a size=-9 width=1", "a size=513 width=1", "a size= width=1",
                             "a size=9 width=0", "a size=9 width=-1", "a size=9 width=9", "a size=9 width=1x",
                             "a size=9 width=nan", "a size=9 width=inf", "a size=9 width=1e99",
                             "a size=9 width=", "a size=9", "a width=1 size=9", "", " size=9"}) {
    label->SetText(fmt::format("<quad name={} />", values));
    EXPECT_TRUE(label->FindRooms().empty()) << values;
    EXPECT_EQ(label->PlaceLetters().size(), label->GetText().size()) << "it shows as letters";
  }
}

// None of the marks is ever closed, so they nest 100'000 deep. Obeyed marks have no width; a width
// above zero means that some of them show as letters.
TEST_F(Labels, SurviveATextOfNothingButMarks) {
  std::string text;
  for (int i = 0; i < 100'000; ++i) text += "<b>";
  label->SetText(text);
  EXPECT_GT(label->GetPreferredSize().x, 0);
}

TEST_F(Labels, SetTheLettersOfALineOnOneHeight) {
  label->SetText("a<size=40>b</size>");
  label->GetUiRect().SetSize({100, 48});
  const std::vector<Letter> letters = label->PlaceLetters();
  // The line is 48 high and fills the rectangle, from -24 to 24 around its centre. The cell of 40
  // lies in its middle, from -20, and begins after the 10 of the "a", at -50 + 10.
  EXPECT_THAT(letters.at(1).cell.Min(), test::IsNear(Vector2{-40, -20}));
  const auto baseline = [&](size_t i) {
    return letters.at(i).cell.y + Letter::Baseline * letters.at(i).cell.height;
  };
  EXPECT_NEAR(baseline(0), baseline(1), 1e-4);
}
}  // namespace
}  // namespace platform
