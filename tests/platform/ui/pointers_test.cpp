#include "platform/ui/pointers.h"

#include "platform/core/display.h"
#include "platform/core/singleton.h"
#include "platform/input/mouse.h"
#include "platform/input/touches.h"
#include "platform/ui/button.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
// What all handlers have heard: "box.press box.click".
struct Notes {
  void Add(const Component& component, std::string_view event) {
    if (!all.empty()) all += ' ';
    all += component.GetOwner().GetName();
    all += event;
    if (onEvent) onEvent(event);
  }

  std::string all;
  std::function<void(std::string_view event)> onEvent;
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
    Note(pointer.isDragging ? ".click-in-drag" : ".click", pointer);
  }
};

struct Dragger : Part, DragHandler {
  void OnDragPrepared(const Pointer& pointer) override { Note(".prepare", pointer); }
  void OnDragBegan(const Pointer& pointer) override { Note(".begin", pointer); }
  void OnDragged(const Pointer& pointer) override {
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

  static Ref<SceneObject> Add(std::string_view name, Ref<SceneObject> parent, Vector2 place) {
    const Ref<SceneObject> object = SceneObject::Create(name, parent);
    object->Add<Image>();
    object->GetTransform().SetPosition({place.x, place.y, 0});
    return object;
  }

  // Each is a frame, and gives what was heard in it.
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
  static std::string Play() {
    Step();
    return std::exchange(Singleton<Notes>().all, "");
  }

  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  const Ref<SceneObject> box = Add("box", canvas->GetOwner(), {100, 100});
  const Ref<SceneObject> other = Add("other", canvas->GetOwner(), {300, 100});
};

constexpr Vector2 AtBox{100, 100}, AtOther{300, 100}, Beside{600, 600};

TEST_F(PointerEvents, GoFromThePressToTheEndOfTheDrag) {
  box->Add<Presser>();
  box->Add<Clicker>();
  box->Add<Dragger>();
  EXPECT_EQ(Press(AtBox), "box.press box.prepare");
  EXPECT_EQ(MoveTo({103, 100}), "");
  EXPECT_EQ(MoveTo({110, 100}), "box.begin box.drag(10,0)");
  EXPECT_EQ(Play(), "");
  EXPECT_EQ(Lift(), "box.release box.click-in-drag box.end");
  Press(AtBox);
  EXPECT_EQ(Lift(), "box.release box.click");
}
}  // namespace
}  // namespace platform
