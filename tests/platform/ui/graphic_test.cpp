/*
 * Checks how often a graphic rebuilds its layout, vertices and material, when it counts as drawn,
 * and how descriptions hand sprites to copies. A change to the label merely marks what is stale;
 * the next canvas cycle, run by Step or directly, does the work. The tests therefore compare
 * counters from before a change with those after the cycle.
 */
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
  // Counts stand for layout, vertices and material. The cases share one label and build on each
  // other: "the same values" repeats the "b" that the case before it wrote, and the label's first
  // cycle falls into "enabling".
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
       {0, 1, 0}},
      {"outline", [&] { label->GetOwner().Add<Outline>(); }, {0, 1, 0}},
      {"its distance",
       [&] {
         // Needs the outline that the case before added.
         label->GetOwner().Get<Outline>()->SetDistance({2, 2});
       },
       {0, 1, 0}},
      {"disabled in time", [&] { label->SetText("c"), label->SetEnabled(false); }, {0, 0, 0}},
      {"enabled again", [&] { label->SetEnabled(true); }, {1, 1, 1}},
  };
  for (const auto& [what, change, added] : cases) {
    // Taken before the change, since the counters run on through all cases.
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
  // Destroyed before any cycle has run, so the run below has to pass over it and still rebuild the
  // label.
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
  // Switches between a short and a long text, hidden and shown, so that the first run brings all
  // buffers to their full size and the second can be held to no allocation.
  const auto play = [&] {
    for (const bool on : {false, true}) {
      canvas->GetOwner().SetActive(on);
      label->SetText(on ? "a <size=20>text</size> too long to lie inside a string" : "short");
      label->GetUiRect().SetSize(label->GetPreferredSize());
      Step();
    }
  };
  play();
  EXPECT_EQ(test::CountAllocations(play), 0u);
}

TEST_F(Graphics, CopiesOfAnImageShareTheSpriteOfItsDescription) {
  const Ref<SceneObject> described = MakeTemplate(R"({"components": [
      {"type": "UiRect", "fields": {"anchorMin": [0, 0], "anchorMax": [1, 1]}},
      {"type": "Image", "fields": {"sprite": {"name": "Frame", "width": 64, "height": 32}, "fillAmount": 2}}]})");
  // The copy points to the very sprite of the template instead of loading its own, and the fill
  // amount of 2 is clamped to 1.
  const Ref<Image> image = SceneObject::Copy(*described, canvas->GetOwner())->Get<Image>();
  EXPECT_EQ(image->GetSprite(), described->Get<Image>()->GetSprite());
  EXPECT_EQ(image->GetSprite()->name, "Frame");
  EXPECT_EQ(image->GetFillAmount(), 1);

  // Must give 64 x 32 although the anchors stretch the rectangle over its parent.
  image->SetNativeSize();
  EXPECT_EQ(image->GetUiRect().GetRect().Size(), (Vector2{64, 32}));
}

TEST_F(Graphics, ABadAssetInADescriptionIsLeftOut) {
  const Ref<SceneObject> described = MakeTemplate(R"({"components": [
      {"type": "Image", "fields": {"sprite": {"width": 0}}}, {"type": "Label", "fields": {"font": {"size": 1}}},
      {"type": "Image", "fields": {"sprite": {"colour": 1}}}]})");
  // The component is still made, just without its sprite, and each bad asset leaves one line in
  // the log.
  EXPECT_FALSE(described->Get<Image>()->GetSprite());
  EXPECT_THAT(TakeLog(), test::Lines("0 x 1", "describes no Font", "describes no Sprite"));
}
}  // namespace
}  // namespace platform
