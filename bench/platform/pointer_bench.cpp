/*
 * Times a frame in which a finger rests beside 1,000 pictures against mapping that point into each
 * picture's rectangle once. AddGraphics builds the same canvas for both. The finger is pressed
 * once and not lifted, so the timed frames have a pointer to deal with.
 */
#include <vector>

#include "platform/input/touches.h"
#include "platform/scene/frame.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "platform/ui/pointers.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int Graphics = 1'000, Row = 40;
constexpr float Gap = 16;
// Well away from the pictures: the last column is placed at 39 * 16 = 624 and the last row at 24 *
// 16 = 384.
constexpr Vector2 Beside{1000, 700};

// Panels of 10 pictures each, in the lower left half of the screen.
std::vector<Ref<UiRect>> AddGraphics() {
  const Ref<SceneObject> canvas = SceneObject::Create("canvas");
  canvas->Add<Canvas>();
  canvas->Add<CanvasRaycaster>();
  std::vector<Ref<UiRect>> rects;
  Ref<SceneObject> panel;
  for (int i = 0; i < Graphics; ++i) {
    if (i % 10 == 0) panel = SceneObject::Create("panel", canvas);
    const Ref<Image> image = SceneObject::Create("image", panel)->Add<Image>();
    // One unit less than the spacing, so neighbours don't touch.
    image->GetUiRect().SetSize({Gap - 1, Gap - 1});
    image->GetTransform().SetPosition({i % Row * Gap, i / Row * Gap, 0});
    rects.push_back(image->GetUiRect());
  }
  return rects;
}

void StepWithFinger(benchmark::State& state) {
  const bench::World world;
  AddGraphics();
  Touches::Instance().Press(0, Beside);
  // Takes in the press before the clock starts.
  Frame::Step(0.01);
  for (auto _ : state) Frame::Step(0.01);
  // Checked after the loop: with a lost finger, or one over a picture, the frames would have timed
  // something else.
  if (!Touches::Instance().Find(0) || Pointers::Instance().IsOverUi(0))
    state.SkipWithError("the finger hits");
}

void MapPoint(benchmark::State& state) {
  const bench::World world;
  const std::vector<Ref<UiRect>> rects = AddGraphics();
  for (auto _ : state) {
    for (const Ref<UiRect>& rect : rects) benchmark::DoNotOptimize(rect->ScreenToLocal(Beside));
  }
}

const bench::Row PointerHit({.name = "pointer_hit",
                             .measured = StepWithFinger,
                             .atMost = 2,
                             .baseline = MapPoint,
                             .baselineText = "UiRect::ScreenToLocal of 1,000 rectangles"});
}  // namespace
