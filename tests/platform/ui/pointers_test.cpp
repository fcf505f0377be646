/*
 * Feeds touches and mouse input into a small scene of canvases and images, runs frames, and
 * compares what the handlers heard with an expected line of text. The handler components write to
 * one shared `Notes`, which collects an entry for each event in the order of arrival. `Press`,
 * `MoveTo` and `Lift` hand over one input, run a frame and take the collected text out, so the
 * next expectation starts from nothing. Input given straight to `Touches` or `Mouse` waits for the
 * next frame, which is how tests put several inputs into one. Hit tests through
 * `CanvasRaycaster::FindGraphic` need no frame at all.
 */
#include "platform/ui/pointers.h"

#include "platform/controls/button.h"
#include "platform/core/singleton.h"
#include "platform/input/mouse.h"
#include "platform/input/touches.h"
#include "platform/scene/scene.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "platform/ui/mask.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
// What all handlers have heard: "box.press box.click".
struct Notes {
  // The entry is complete before `onEvent` runs, so a callback may destroy the component or throw
  // and the event still counts as heard.
  void Add(const Component& component, std::string_view event) {
    if (!all.empty()) all += ' ';
    all += component.GetOwner().GetName();
    all += event;
    if (onEvent) onEvent(event);
  }

  std::string all;
  std::function<void(std::string_view event)> onEvent;
  // A copy of the pointer of the latest event, so its `id` and `pressCamera` can be read after the
  // frame has ended.
  Pointer last;
};

struct Part : Component {
  void Note(std::string_view event, const Pointer& pointer) const {
    Singleton<Notes>().last = pointer;
    Singleton<Notes>().Add(*this, event);
  }
};

struct Presser : Part, PressHandler {
  void OnPressed(const Pointer& pointer) override { Note(".press", pointer); }
  void OnReleased(const Pointer& pointer) override { Note(".release", pointer); }
};

struct Clicker : Part, ClickHandler {
  void OnClicked(const Pointer& pointer) override {
    // A click also comes at the end of a drag that stays on the object, so the two get different
    // names here.
    Note(pointer.isDragging ? ".click-in-drag" : ".click", pointer);
  }
};

struct Dragger : Part, DragHandler {
  void OnDragPrepared(const Pointer& pointer) override { Note(".prepare", pointer); }
  void OnDragBegan(const Pointer& pointer) override { Note(".begin", pointer); }
  void OnDragged(const Pointer& pointer) override {
    // `{:g}` drops trailing zeros, so a movement of 10 pixels reads "10" in the expected text.
    Note(fmt::format(".drag({:g},{:g})", pointer.movement.x, pointer.movement.y), pointer);
  }
  void OnDragEnded(const Pointer& pointer) override { Note(".end", pointer); }
};

struct Hoverer : Part, HoverHandler {
  void OnEntered(const Pointer& pointer) override { Note(".enter", pointer); }
  void OnLeft(const Pointer& pointer) override { Note(".leave", pointer); }
};

struct Scroller : Part, ScrollHandler {
  void OnScrolled(const Pointer& pointer) override {
    Note(fmt::format(".scroll({:g})", pointer.scroll.y), pointer);
  }
};

// A canvas with two images of 100 x 100, the pixel (x, 100) in the middle of each.
struct PointerEvents : test::WorldTest {
  PointerEvents() {
    canvas->GetOwner().Add<CanvasRaycaster>();
    Touches::Instance();
  }

  // `place` is a position in the world, not relative to the parent: a child of the box put at
  // `AtBox` covers the box exactly.
  static Ref<SceneObject> Add(std::string_view name, Ref<SceneObject> parent, Vector2 place) {
    const Ref<SceneObject> object = SceneObject::Create(name, parent);
    object->Add<Image>();
    object->GetTransform().SetPosition({place.x, place.y, 0});
    return object;
  }

  static void AddHandlers(Ref<SceneObject> object) {
    object->Add<Presser>();
    object->Add<Clicker>();
    object->Add<Dragger>();
    object->Add<Hoverer>();
  }

  // Each of these runs a frame, and gives what was heard in it.
  static std::string Press(Vector2 pixel, int32_t finger = 0) {
    Touches::Instance().Press(finger, pixel);
    return Play();
  }
  static std::string MoveTo(Vector2 pixel, int32_t finger = 0) {
    Touches::Instance().Move(finger, pixel);
    return Play();
  }
  static std::string Lift(int32_t finger = 0) {
    Touches::Instance().Release(finger);
    return Play();
  }
  // Emptying the notes is part of the result: text that a test does not look at is dropped here
  // and cannot leak into the next expectation.
  static std::string Play() {
    Step();
    return std::exchange(Singleton<Notes>().all, "");
  }

  // The canvas has to be declared before the images, because their initializers use it as their
  // parent.
  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  // Not const, unlike the others: some tests put a new box here for each round.
  Ref<SceneObject> box = Add("box", canvas->GetOwner(), {100, 100});
  const Ref<SceneObject> other = Add("other", canvas->GetOwner(), {300, 100});
};

// The images reach 50 to each side of their middle, so the box spans 50 to 150 and the other 250
// to 350 along x. `Beside` lies outside both.
constexpr Vector2 AtBox{100, 100}, AtOther{300, 100}, Beside{600, 600};

// `lid` is a child of the box and so lies over it, and `cover` is a later sibling and lies over
// both. `pane` is on a canvas of its own, which wins by coming later until `sortingOrder` puts the
// first canvas on top.
TEST_F(PointerEvents, MeetTheTopmostGraphicThatTakesHits) {
  const Ref<SceneObject> lid = Add("lid", box, AtBox), cover = Add("cover", canvas->GetOwner(), AtBox);
  const Ref<Canvas> front = SceneObject::Create("front")->Add<Canvas>();
  Add("pane", front->GetOwner(), AtBox);
  const Ref<CanvasGroup> group = canvas->GetOwner().Add<CanvasGroup>();
  struct Case {
    const char* what;
    std::function<void()> change;
    std::string_view met;
  };
  // The changes add up, so the order of the cases matters. For example, `cover` stops taking hits
  // in the fourth case and stays out of all later ones, and `lid` stays on the front canvas once
  // it has moved there, where it lies over `pane`. From then on "lid" means that nothing on the
  // first canvas was met.
  const Case cases[] = {
      {"its canvas has no raycaster", [] {}, "cover"},
      {"with one", [&] { front->GetOwner().Add<CanvasRaycaster>(); }, "pane"},
      {"a higher canvas", [&] { canvas->sortingOrder = 1; }, "cover"},
      {"takes no hits", [&] { cover->Get<Graphic>()->takesHits = false; }, "lid"},
      {"disabled", [&] { lid->Get<Graphic>()->SetEnabled(false); }, "box"},
      {"again, and under another parent",
       [&] {
         lid->Get<Graphic>()->SetEnabled(true);
         lid->SetParent(front->GetOwner(), Keep::World);
         box->SetActive(false);
       },
       "lid"},
      {"a group that lets pointers through",
       [&] {
         box->SetActive(true);
         group->blocksHits = false;
       },
       "lid"},
      {"switched off", [&] { group->SetEnabled(false); }, "box"},
      {"outside a mask",
       [&] {
         canvas->GetOwner().Add<Mask>(), UiRect::Of(canvas->GetOwner()).SetSize({90, 90});
       },
       "lid"},
      {"inside",
       [&] {
         UiRect::Of(canvas->GetOwner()).SetSize({2000, 2000});
       },
       "box"},
      {"its canvas stops, and there is none above", [&] { canvas->SetEnabled(false); }, "lid"},
  };
  for (const auto& [what, change, met] : cases) {
    change();
    // No frame runs between the change and the question, so the answer has to come from the scene
    // as it is now.
    const Ref<Graphic> graphic = CanvasRaycaster::FindGraphic(AtBox);
    EXPECT_EQ(graphic ? graphic->GetOwner().GetName() : "", met) << what;
  }
  EXPECT_FALSE(CanvasRaycaster::FindGraphic(Beside));
}

// Three gestures: a drag that ends on the box, a plain tap, and a drag whose move and release fall
// into one frame.
TEST_F(PointerEvents, GoFromThePressToTheEndOfTheDrag) {
  AddHandlers(box);
  EXPECT_EQ(Press(AtBox), "box.enter box.press box.prepare");
  EXPECT_EQ(MoveTo({103, 100}), "");
  // The 3 pixels of the frame before were too few to begin a drag, but they are not lost: the
  // first movement is 110 - 100 = 10, counted from the press, and not 7.
  EXPECT_EQ(MoveTo({110, 100}), "box.begin box.drag(10,0)");
  EXPECT_EQ(Play(), "");
  EXPECT_EQ(Lift(), "box.release box.click-in-drag box.end box.leave");

  Press(AtBox);
  EXPECT_EQ(Lift(), "box.release box.click box.leave");

  Press(AtBox);
  // No frame runs before the lift, so both inputs are handled in one, the move first. The finger
  // is off the box by the time of the release, so there is no click, and the movement is 600 - 100
  // = 500 on both axes.
  Touches::Instance().Move(0, Beside);
  EXPECT_EQ(Lift(), "box.leave box.begin box.drag(500,500) box.release box.end");
}

// Each kind of event climbs from the graphic that was hit to the nearest object that handles that
// kind, so one press on the caption can reach the box and the canvas. A click needs its handler to
// be the object that took the press. Once the box no longer takes presses, the caption's own click
// handler gets its click.
TEST_F(PointerEvents, GoToTheNearestThatHandlesThem) {
  const Ref<SceneObject> caption = Add("caption", box, AtBox);
  box->Add<Presser>();
  canvas->GetOwner().Add<Dragger>();
  caption->Add<Clicker>();
  EXPECT_EQ(Press(AtBox), "box.press canvas.prepare");
  EXPECT_EQ(Lift(), "box.release") << "the caption was not pressed";

  box->Get<Presser>()->SetEnabled(false);
  EXPECT_EQ(Press(AtBox), "canvas.prepare");
  EXPECT_EQ(Lift(), "caption.click");
}

TEST_F(PointerEvents, ReleaseWhatIsStillThereAndClickWhatIsStillBelow) {
  struct Case {
    const char* what;
    std::function<void()> change;
    std::string_view heard;
  };
  const Case cases[] = {
      {"nothing", [] {}, "box.release box.click"},
      {"moved away",
       [&] {
         box->GetTransform().Move({500, 0, 0});
       },
       "box.release"},
      {"covered", [&] { Add("cover", canvas->GetOwner(), AtBox); }, "box.release"},
      {"canceled", [] { Touches::Instance().Cancel(0); }, "box.release"},
      {"canceled in a drag",
       [] {
         // This runs a frame and drops "begin" and "drag", so only what follows the cancel is
         // compared. The release that `Lift` adds after a cancel brings no further events.
         MoveTo({110, 100});
         Touches::Instance().Cancel(0);
       },
       "box.release box.end"},
      {"disabled", [&] { box->Get<Presser>()->SetEnabled(false); }, "box.click"},
      {"inactive", [&] { box->SetActive(false); }, ""},
      {"destroyed", [&] { Destroy(box); }, ""},
  };
  for (const auto& [what, change, heard] : cases) {
    // Boxes of earlier rounds stay in the scene, as does the cover. The new one is the last child
    // of the canvas and lies over them, so each round presses its own box. An older box that shows
    // up below the finger was not pressed and hears no click.
    box = Add("box", canvas->GetOwner(), AtBox);
    box->Add<Presser>();
    box->Add<Clicker>();
    box->Add<Dragger>();
    Press(AtBox);
    change();
    EXPECT_EQ(Lift(), heard) << what;
  }
}

// A box that ends in the midst of a gesture hears no more of it.
TEST_F(PointerEvents, HandlersMayChangeTheScene) {
  Notes& notes = Singleton<Notes>();
  std::string heard;
  // `last` is the event at which the box ends, and `heard` grows by one entry per round. For
  // ".prepare" it is "box.enter box.press box.prepare", although the gesture goes on to a move and
  // a lift.
  for (const std::string_view last : {".enter", ".press", ".prepare", ".begin", ".drag(10,0)", ".release",
                                      ".click-in-drag", ".end", ".leave"}) {
    heard += fmt::format("{}box{}", heard.empty() ? "" : " ", last);
    // An object that goes later and one that goes at once, while its own handler is still running,
    // must give the same text.
    for (const bool isNow : {false, true}) {
      box = Add("box", canvas->GetOwner(), AtBox);
      AddHandlers(box);
      // The callback holds references to variables of this round, so it has to be replaced before
      // any event of the next one.
      notes.onEvent = [&](std::string_view event) {
        if (event != last) return;
        isNow ? DestroyNow(box) : Destroy(box);
        // The handler also opens a canvas over the place of the gesture and selects something on
        // it, which calls back into `Pointers` while it is handing out an event.
        const Ref<SceneObject> dialog = SceneObject::Create("dialog");
        dialog->Add<Canvas>();
        dialog->Add<CanvasRaycaster>();
        Pointers::Instance().Select(Add("shade", dialog, AtBox));
      };
      Touches::Instance().Press(0, AtBox);
      // A plain `Step` leaves the notes alone, so `Lift` returns the text of the whole gesture.
      Step();
      Touches::Instance().Move(0, {110, 100});
      Step();
      EXPECT_EQ(Lift(), heard);
      Destroy(Scenes::Find("dialog"));
    }
  }

  AddHandlers(other);
  // An error from a handler goes to the log and does not keep the later events from being sent.
  notes.onEvent = [](std::string_view event) { throw Error("no {}", event); };
  EXPECT_EQ(Press(AtOther), "other.enter other.press other.prepare");
  EXPECT_THAT(TakeLog(), test::Lines("Hoverer of \"other\": no .enter", "no .press", "no .prepare"));
}

TEST_F(PointerEvents, KeepFingersApart) {
  AddHandlers(box);
  AddHandlers(other);
  // No frame runs here, so both fingers go down in the same one, and all events of finger 4 come
  // before those of finger 7.
  Touches::Instance().Press(4, AtBox);
  EXPECT_EQ(Press(AtOther, 7), "box.enter box.press box.prepare other.enter other.press other.prepare");
  EXPECT_EQ(MoveTo({110, 100}, 4), "box.begin box.drag(10,0)");
  EXPECT_EQ(Lift(7), "other.release other.click other.leave");
  EXPECT_EQ(Singleton<Notes>().last.id, 7);
  EXPECT_EQ(Lift(4), "box.release box.click-in-drag box.end box.leave");
}

TEST_F(PointerEvents, TellWhetherAPointerIsOverTheInterface) {
  const Pointers& pointers = Pointers::Instance();
  box->Add<Clicker>();
  // The box has only a click handler, so the canvas goes at the lift and not at the press.
  Singleton<Notes>().onEvent = [&](std::string_view) { Destroy(canvas); };
  Touches::Instance().Press(1, Beside);
  Press(AtBox);
  EXPECT_TRUE(pointers.IsOverUi(0));
  EXPECT_FALSE(pointers.IsOverUi(1) || pointers.IsOverUi(2));
  EXPECT_TRUE(pointers.IsMouseOverUi()) << "it goes with the last finger";

  EXPECT_EQ(Lift(), "box.click");
  // The canvas was destroyed during this frame, yet the answer holds until the next one, so game
  // code that asks in the same frame does not take the tap for its own.
  EXPECT_TRUE(pointers.IsOverUi(0)) << "a tap on what it closes is none on the ground";
  Step();
  EXPECT_FALSE(pointers.IsOverUi(0));
}

TEST_F(PointerEvents, SelectTheControlThatIsPressed) {
  const Ref<Button> button = box->Add<Button>();
  // The caption spans 130 to 230 along y and the box ends at 150, so the pixel (100, 200) meets
  // the caption alone. The selection climbs from there to the button on the box.
  const Ref<SceneObject> caption = Add("caption", box, {100, 180});
  const auto selectedBy = [](Vector2 pixel) {
    Press(pixel);
    Lift();
    const Ref<SceneObject> selected = Pointers::Instance().GetSelected();
    return selected ? selected->GetName() : "";
  };
  EXPECT_EQ(selectedBy({100, 200}), "box");
  EXPECT_EQ(selectedBy(AtOther), "");
  EXPECT_EQ(selectedBy(AtBox), "box");
  EXPECT_EQ(selectedBy(Beside), "");
  button->interactable = false;
  EXPECT_EQ(selectedBy(AtBox), "");

  // Code may select an object without a control, but a selection that becomes inactive with its
  // parent is gone after the next frame.
  Pointers::Instance().Select(caption);
  box->SetActive(false);
  Step();
  EXPECT_FALSE(Pointers::Instance().GetSelected());
}

TEST_F(PointerEvents, ComeFromEachButtonOfTheMouseAndItsWheel) {
  AddHandlers(box);
  box->Add<Scroller>();
  Mouse& mouse = Mouse::Instance();
  mouse.MoveTo(AtBox);
  mouse.Turn(-2);
  EXPECT_EQ(Play(), "box.enter box.scroll(-2)");
  for (const size_t button : {0, 1, 2}) {
    mouse.Press(button);
    // Press and release fall into one frame, and neither may be lost.
    mouse.Release(button);
    EXPECT_EQ(Play(), "box.press box.prepare box.release box.click");
    // Mouse buttons 0, 1 and 2 have the ids -1, -2 and -3, apart from the fingers used here, which
    // count from 0. The cast keeps the subtraction signed, as `button` is unsigned.
    EXPECT_EQ(Singleton<Notes>().last.id, -1 - static_cast<int32_t>(button));
  }

  mouse.Press(1);
  Play();
  mouse.Release(1);
  // The button is let go and pressed again within one frame, so the first press has to be finished
  // before the second begins.
  mouse.Press(1);
  EXPECT_EQ(Play(), "box.release box.click box.press box.prepare");
  EXPECT_TRUE(Pointers::Instance().IsOverUi(-2));

  // The held button is released without a click.
  EXPECT_EQ(Press(Beside), "box.leave box.release") << "a finger takes the mouse over";
  EXPECT_FALSE(Pointers::Instance().IsMouseOverUi());
}

TEST_F(PointerEvents, MeetACanvasBeforeACamera) {
  const Ref<Camera> camera = SceneObject::Create("camera")->Add<Camera>();
  camera->viewport = {0, 0, 0.5f, 1};
  canvas->camera = camera;
  Step();
  EXPECT_EQ(canvas->GetSize(), (Vector2{1280, 720})) << "it keeps the rectangle that it has";

  AddHandlers(box);
  // At a scale of 0.01 the box is one unit wide in the world. With the canvas moved and turned by
  // 30 degrees, the hit test has to follow the perspective of the camera.
  box->GetTransform().SetLocalPlacement({.position = {}, .rotation = {}, .scale = {0.01f, 0.01f, 1}});
  canvas->GetTransform().SetLocalPlacement({{2, 1, 10}, Quaternion::FromEuler({0, 30, 0}), Vector3::One});
  // (40, -40) is near a corner of the box, which reaches 50 to each side. The point goes to the
  // screen and must come back from there within 0.1.
  const Vector3 shown = camera->WorldToScreen(box->GetTransform().PointToWorld({40, -40, 0}));
  const Vector2 pixel{shown.x, shown.y};
  EXPECT_THAT(UiRect::Of(*box).ScreenToLocal(pixel, camera),
              testing::Optional(test::IsNear(Vector2{40, -40}, 0.1f)));
  EXPECT_EQ(Press(pixel), "box.enter box.press box.prepare");
  EXPECT_EQ(Singleton<Notes>().last.pressCamera, camera);
  // The camera shows only the left half of 1280 pixels, so 640 further right is outside its
  // viewport.
  EXPECT_EQ(CanvasRaycaster::FindGraphic(pixel + Vector2{640, 0}), nullptr) << "beside its view";
  camera->layers = ~Layers::Bit(canvas->GetOwner().GetLayer());
  EXPECT_FALSE(CanvasRaycaster::FindGraphic(pixel)) << "on a layer that it does not see";
  camera->layers = ~0;

  camera->SetEnabled(false);
  EXPECT_FALSE(CanvasRaycaster::FindGraphic(pixel)) << "nobody sees it";
  camera->SetEnabled(true);
  camera->GetTransform().SetEulerAngles({0, 180, 0});
  EXPECT_FALSE(CanvasRaycaster::FindGraphic(pixel)) << "behind it";
}

// Hears everything and remembers nothing.
struct Deaf : Component, PressHandler, ClickHandler, DragHandler, HoverHandler {
  void OnPressed(const Pointer&) override {}
  void OnClicked(const Pointer&) override {}
  void OnDragged(const Pointer&) override {}
};

// `Deaf` stands in for the noting handlers, whose strings would be counted too. The first run may
// allocate what is kept for reuse, and only the second is measured.
TEST_F(PointerEvents, AllocateNothingOnceWarm) {
  box->Add<Deaf>();
  const auto play = [] {
    for (const int32_t finger : {0, 1}) Touches::Instance().Press(finger, AtBox);
    Step();
    for (const int32_t finger : {0, 1}) Touches::Instance().Move(finger, AtOther);
    Step();
    for (const int32_t finger : {0, 1}) Touches::Instance().Release(finger);
    Step(FrameSeconds, 2);
  };
  play();
  EXPECT_EQ(test::CountAllocations(play), 0u);
}
}  // namespace
}  // namespace platform
