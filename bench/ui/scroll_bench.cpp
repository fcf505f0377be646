#include "engine/start/bare_driver.h"
#include "platform/input/touches.h"
#include "platform/scene/frame.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/mask.h"
#include "platform/ui/pointers.h"
#include "support/comparison.h"
#include "support/world.h"
#include "ui/controls/image_wrapper.h"
#include "ui/controls/text_wrapper.h"
#include "ui/scroll/x_scroll_rect.h"

namespace {
using namespace platform;

constexpr double FrameSeconds = 1 / 30.0;
constexpr int Entries = 300;
constexpr float EntryHeight = 50;
constexpr Vector2 Middle{640, 360};
constexpr float WayPerFrame = 4;

// A long column of entries in a small window, and a finger on that.
struct ScrollWorld {
  ScrollWorld() {
    engine::BareDriver::Create();
    canvas->GetOwner().Add<CanvasRaycaster>();
    UiRect::Of(*window).SetSize({300, 400});
    window->Add<Image>();
    window->Add<Mask>();
    column.SetSize({300, Entries * EntryHeight});
    for (int i = 0; i < Entries; ++i) {
      UiRect& entry = UiRect::Of(*SceneObject::Create("entry", column.GetOwner()));
      entry.PlaceFromEdge(LayoutAxis::Vertical, static_cast<float>(i) * EntryHeight, EntryHeight);
      entry.GetOwner().Add<ImageWrapper>();
      SceneObject::Create("text", entry.GetOwner())->Add<TextWrapper>()->SetText("a coin");
    }
    Frame::Step(FrameSeconds);
    Touches::Instance().Press(0, Middle);
    Frame::Step(FrameSeconds);
  }

  const bench::World world;
  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  const Ref<SceneObject> window = SceneObject::Create("window", canvas->GetOwner());
  UiRect& column = UiRect::Of(*SceneObject::Create("column", window));
};

// Up and down, so that the column never leaves the window.
float WayOf(int frame) { return frame / 50 % 2 == 0 ? WayPerFrame : -WayPerFrame; }

void Drag(benchmark::State& state) {
  const ScrollWorld scene;
  scene.window->Add<XScrollRect>()->content = scene.column.GetOwner();
  Touches::Instance().Release(0);
  Frame::Step(FrameSeconds);
  Vector2 finger = Middle;
  Touches::Instance().Press(0, finger);
  Frame::Step(FrameSeconds);
  finger.y += 2 * Pointers::Instance().dragThreshold;
  Touches::Instance().Move(0, finger);
  Frame::Step(FrameSeconds);
  int frame = 0;
  for (auto _ : state) {
    finger.y += WayOf(frame++);
    Touches::Instance().Move(0, finger);
    Frame::Step(FrameSeconds);
  }
  if (scene.column.GetAnchoredPosition() == Vector2()) state.SkipWithError("nothing has moved");
}

void Move(benchmark::State& state) {
  const ScrollWorld scene;
  int frame = 0;
  for (auto _ : state) {
    scene.column.SetAnchoredPosition(scene.column.GetAnchoredPosition() + Vector2{0, WayOf(frame++)});
    Frame::Step(FrameSeconds);
  }
}

const bench::Row ScrollDrag({.name = "scroll_drag",
                             .measured = Drag,
                             .atMost = 1.5,
                             .baseline = Move,
                             .baselineText = "the same column moved as far by hand, under a resting finger"});
}  // namespace
