#include "platform/scene/description.h"
#include "platform/text/label.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_cycle.h"
#include "platform/ui/image.h"
#include "platform/ui/outline.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
using Rebuilds = Graphic::Rebuilds;

struct Graphics : test::WorldTest {
  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  const Ref<Label> label = SceneObject::Create("label", canvas->GetOwner())->Add<Label>();
};

TEST_F(Graphics, RebuildOnceInACycleWhatAChangeTouches) {
  struct Case {
    const char* what;
    std::function<void()> change;
    Rebuilds added;
  };
  const Case cases[] = {
      {"enabling", [] {}, {1, 1, 1}},
      {"two texts", [&] { label->SetText("a"), label->SetText("b"); }, {1, 1, 0}},
      {"the same values", [&] { label->SetText("b"), label->SetColor(Color::White); }, {0, 0, 0}},
      {"colour", [&] { label->SetColor(Color::Black); }, {0, 1, 0}},
      {"material", [&] { label->SetMaterialDirty(); }, {0, 0, 1}},
      {"size",
       [&] {
         label->GetUiRect().SetSize({10, 10});
       },
       {1, 1, 0}},
      {"outline", [&] { label->GetOwner().Add<Outline>(); }, {0, 1, 0}},
      {"its distance",
       [&] {
         label->GetOwner().Get<Outline>()->SetDistance({2, 2});
       },
       {0, 1, 0}},
      {"disabled in time", [&] { label->SetText("c"), label->SetEnabled(false); }, {0, 0, 0}},
      {"enabled again", [&] { label->SetEnabled(true); }, {1, 1, 1}},
  };
  for (const auto& [what, change, added] : cases) {
    const Rebuilds before = label->GetRebuilds();
    change();
    Step();
    const auto [layout, vertices, material] = label->GetRebuilds();
    EXPECT_EQ((Rebuilds{layout - before.layout, vertices - before.vertices, material - before.material}),
              added)
        << what;
  }
}

TEST_F(Graphics, AreRebuiltOnDemandUnlessTheyAreGone) {
  DestroyNow(SceneObject::Create("gone")->Add<Image>());
  CanvasCycle::Instance().Run();
  EXPECT_EQ(label->GetRebuilds(), (Rebuilds{1, 1, 1}));
}

TEST_F(Graphics, AreDrawnOnlyUnderARunningCanvas) {
  EXPECT_TRUE(label->IsDrawn());
  canvas->SetEnabled(false);
  EXPECT_FALSE(label->IsDrawn());
}

TEST_F(Graphics, AllocateNothingOnceWarm) {
  const auto play = [&] {
    for (const bool on : {false, true}) {
      canvas->GetOwner().SetActive(on);
      label->SetText(on ? "a text too long to lie inside a string" : "short");
      label->GetUiRect().SetSize(label->GetPreferredSize());
      Step();
    }
  };
  play();
  EXPECT_EQ(test::CountAllocations(play), 0u);
}

TEST_F(Graphics, LabelsMeasureTheirText) {
  label->SetFontSize(20);
  label->SetLineSpacing(0.5f);
  const std::tuple<const char*, float, Vector2> cases[] = {
      {"", 100, {0, 12}},       {"aé\u2E7F\u2E80中😀", 100, {90, 12}}, {"abc\nabcd\n", 100, {40, 36}},
      {"abcdef", 30, {60, 24}}, {"ab cd  efghi", 40, {120, 48}},      {"中中", 5, {40, 24}},
  };
  for (const auto& [text, width, size] : cases) {
    label->SetText(text);
    label->GetUiRect().SetSize({width, 1});
    EXPECT_THAT(label->GetPreferredSize(), test::IsNear(size)) << text;
  }
  label->SetOverflowsWidth(true);
  EXPECT_THAT(label->GetPreferredSize(), test::IsNear(Vector2{40, 12}));
}

TEST_F(Graphics, LabelsShowTheLinesThatFit) {
  label->SetFontSize(20);
  label->SetOverflowsHeight(true);
  struct Case {
    std::function<void()> change;
    std::u32string lines;
    float size;
  };
  const Case cases[] = {
      {[&] { label->SetText("ab cd  e中fghijklm"); }, U"ab/cd/e中/fghi/jklm", 20},
      {[&] { label->SetText("中中  \n\n中  "); }, U"中中/中  ", 20},
      {[&] { label->SetText("中中中\nab\nc"); }, U"中中/中/ab/c", 20},
      {[&] { label->SetOverflowsHeight(false); }, U"中中/中", 20},
      {[&] { label->SetOverflowsWidth(true); }, U"中中中/ab", 20},
      {[&] { label->SetBestFit(true); }, U"中中中/ab/c", 13},
      {[&] { label->SetText("中"); }, U"中", 40},
      {[&] { label->SetOverflowsWidth(false), label->SetText("abcde"); }, U"abcde", 16},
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
      if (i > 0 && letters[i].cell.y != letters[i - 1].cell.y) lines += '/';
      lines += letters[i].character;
      EXPECT_EQ(letters[i].cell.height, size);
    }
    EXPECT_EQ(lines, expected);
  }
}

TEST_F(Graphics, CopiesOfAnImageShareTheSpriteOfItsDescription) {
  const Ref<SceneObject> described = MakeTemplate(R"({"components": [
      {"type": "UiRect", "fields": {"anchorMin": [0, 0], "anchorMax": [1, 1]}},
      {"type": "Image", "fields": {"sprite": {"name": "Frame", "width": 64, "height": 32}, "fillAmount": 2}}]})");
  const Ref<Image> image = SceneObject::Copy(*described, canvas->GetOwner())->Get<Image>();
  EXPECT_EQ(image->GetSprite(), described->Get<Image>()->GetSprite());
  EXPECT_EQ(image->GetSprite()->name, "Frame");
  EXPECT_EQ(image->GetFillAmount(), 1);

  image->SetNativeSize();
  EXPECT_EQ(image->GetUiRect().GetRect().Size(), (Vector2{64, 32}));
}

TEST_F(Graphics, ABadAssetInADescriptionIsLeftOut) {
  const Ref<SceneObject> described = MakeTemplate(R"({"components": [
      {"type": "Image", "fields": {"sprite": {"width": 0}}}, {"type": "Label", "fields": {"font": {"size": 1}}},
      {"type": "Image", "fields": {"sprite": {"colour": 1}}}]})");
  EXPECT_FALSE(described->Get<Image>()->GetSprite());
  EXPECT_THAT(TakeLog(), test::Lines("0 x 1", "describes no Font", "describes no Sprite"));
}
}  // namespace
}  // namespace platform
