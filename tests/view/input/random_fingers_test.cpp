// Several fingers at random over the stick, a button and the world, while all of these are hidden, shown and
// destroyed, also from inside the calls. Once the fingers have left, nobody is held, and everything answers.

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "platform/controls/button.h"
#include "platform/input/touches.h"
#include "platform/script/binding.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "support/chance.h"
#include "support/script_test.h"
#include "view/camera/camera_manager.h"
#include "view/input/finger_response.h"
#include "view/input/lua_game_state.h"
#include "view/input/x_stick_control.h"

namespace view {
namespace {
using namespace platform;
using test::Below, test::OneIn;

constexpr Vector2 Places[] = {{200, 200}, {1000, 200}, {640, 500}};  // of the stick, the button and nothing
constexpr std::array Fingers{0, 1, 2, 3};

// What each call does besides.
Action<> react;
struct Chance {};  // gives the scripts the same

struct Meddler : Component, PressHandler, ClickHandler, DragHandler, HoverHandler {
  void OnPressed(const Pointer&) override { react(); }
  void OnReleased(const Pointer&) override { react(); }
  void OnClicked(const Pointer&) override { react(); }
  void OnDragPrepared(const Pointer&) override { react(); }
  void OnDragBegan(const Pointer&) override { react(); }
  void OnDragged(const Pointer&) override { react(); }
  void OnDragEnded(const Pointer&) override { react(); }
  void OnEntered(const Pointer&) override { react(); }
  void OnLeft(const Pointer&) override { react(); }
};

class RandomFingers : public test::ScriptTest {
 protected:
  RandomFingers();

  void MakeMissing();
  void Play();
  void CheckRest();
  void CheckAnswers();

 private:
  void React() {
    if (OneIn(4)) ChangeSomething();
    if (OneIn(40)) throw Error("on purpose");
  }
  static Ref<SceneObject> Make(std::string_view name, Ref<SceneObject> parent, Vector2 place, float size);
  void PlayFinger();
  void ChangeSomething();

  CameraManager& manager = CameraManager::GetInstance();
  Touches& touches = Touches::Instance();
  Ref<SceneObject> canvas, button, stick;
  std::string heard;
};

RandomFingers::RandomFingers() {
  TypeRegistry::Instance().Add<Chance>("Chance").Method("React", [] { react(); });
  RunMain(R"(
    local isDragged, isPushed = false, false
    local told = {STRENGTH = 0, IS_DRAGGING = false, FINGER_ID = -1, DIRECTION = {x = 0, y = 0}}
    for _, name in ipairs({'STICK_BEGIN_DRAG', 'STICK_RESET', 'OnTouchScreen', 'OnSlideUp', 'OnSlideDown'}) do
      _G['CSCALL_' .. name] = function() Chance.React() end
    end
    for name in pairs(told) do
      _G['CSCALL_SET_CONTROL_STICK_' .. name] = function(value)
        told[name] = value
        Chance.React()
      end
    end
    function CSCALL_PLAYER_COMMAND_MOVE_BY_STICK()
      assert(not isDragged, 'dragged twice')
      isDragged = true
      Chance.React()
    end
    function CSCALL_STICK_END_DRAG()
      assert(isDragged, 'not dragged')
      isDragged = false
      Chance.React()
    end
    function CSCALL_SET_CONTROL_STICK_STRENGTH_FLAG(isOn)
      assert(isPushed ~= isOn, 'told twice')
      isPushed = isOn
      Chance.React()
    end
    function IsAtRest()
      return not (isDragged or isPushed or told.IS_DRAGGING) and told.STRENGTH == 0 and
             told.FINGER_ID == -1 and told.DIRECTION.x == 0 and told.DIRECTION.y == 0
    end)");
  LuaGameState& state = LuaGameState::Instance();
  state.isControlStickDirectionToLua = state.isControlStickStrengthToLua = true;
  state.isControlStickIsDraggingToLua = state.isControlStickFingerIdToLua = true;
  EventDispatcher::AddEventListener(TouchEvents::Instance().ON_TOUCH_BLANK_SPACE, Action<>::Unowned([this] {
                                      heard += "nothing ";
                                      react();
                                    }));
}

Ref<SceneObject> RandomFingers::Make(std::string_view name, Ref<SceneObject> parent, Vector2 place,
                                     float size) {
  const Ref<SceneObject> object = SceneObject::Create(name, parent);
  object->Add<Image>()->GetUiRect().SetSizeDelta({size, size});
  object->GetTransform().SetPosition({place.x, place.y, 0});
  return object;
}

void RandomFingers::MakeMissing() {
  if (!canvas) {
    canvas = SceneObject::Create("canvas");
    canvas->Add<Canvas>();
    canvas->Add<CanvasRaycaster>();
  }
  if (!button) {
    button = Make("button", canvas, Places[1], 200);
    button->Add<Meddler>();
    button->Add<Button>()->clicked.Add(Action<>::Unowned([this] {
      heard += "button ";
      react();
    }));
  }
  if (!stick) {
    stick = Make("stick", canvas, Places[0], 400);
    const Ref<SceneObject> container = Make("Container_Stick", stick, Places[0], 200);
    for (const char* name : {"Image_StickBG", "Image_ControlStick", "Image_Direction"})
      Make(name, container, Places[0], 80);
    stick->Add<XStickControl>();
    stick->Add<Meddler>();
  }
  if (!manager.mainCamera) {
    const Ref<SceneObject> camera =
        SceneObject::Create(CameraManager::GetInstance().MAIN_CAMERA_NAME);  // so none is loaded
    camera->Add<Camera>();
    manager.mainCamera = camera->Add<VornMainCamera>();
    camera->Add<FingerResponse>();
  }
}

void RandomFingers::PlayFinger() {
  const int32_t finger = Fingers[Below(Fingers.size())];
  const Vector2 place = Places[Below(std::size(Places))] + Vector2{Below(200) - 100.0f, Below(200) - 100.0f};
  switch (Below(6)) {
    case 0:
    case 1: return touches.Press(finger, place);
    case 2:
    case 3: return touches.Move(finger, place);
    case 4: return touches.Release(finger);
    default: return touches.Cancel(finger);
  }
}

void RandomFingers::ChangeSomething() {
  if (OneIn(3)) return MakeMissing();
  const Ref<SceneObject> objects[] = {canvas, button, stick,
                                      manager.mainCamera ? &manager.mainCamera->GetOwner() : nullptr};
  const Ref<SceneObject> object = objects[Below(std::size(objects))];
  if (!object) return;
  switch (Below(6)) {
    case 0: return Destroy(object);
    case 1: return DestroyNow(object);
    case 2: return stick ? stick->Get<XStickControl>()->SetEnabled(OneIn(2)) : void();
    case 3: return stick ? stick->Get<XStickControl>()->ResetControlStick() : void();
    default: return object->SetActive(OneIn(2));
  }
}

void RandomFingers::Play() {
  react = Action<>::Unowned([this] { React(); });
  for (int frames = 5 + Below(60); frames > 0; --frames) {
    for (int deeds = Below(4); deeds > 0; --deeds) PlayFinger();
    if (OneIn(6)) ChangeSomething();
    Step();
  }
  // A finger that has tapped twice between two frames has its second turn later.
  while (!touches.All().empty()) {
    for (const int32_t finger : Fingers) OneIn(3) ? touches.Cancel(finger) : touches.Release(finger);
    Step();
  }
  react = {};
}

void RandomFingers::CheckRest() {
  const ControlStickState& state = ControlStickState::Instance();
  EXPECT_EQ(state.strength, 0);
  EXPECT_EQ(state.direction, Vector2());
  EXPECT_FALSE(state.isDragging);
  EXPECT_EQ(state.fingerId, StickState::NoFinger);
  EXPECT_TRUE(LuaDriver::Instance()->InvokeFunction<bool>("IsAtRest"));
  for (const std::string& line : TakeLog())
    EXPECT_THAT(line, testing::ContainsRegex("on purpose|is being destroyed|no asset can be loaded"));
}

void RandomFingers::CheckAnswers() {
  MakeMissing();
  for (const Ref<SceneObject>& object : {canvas, button, stick, Ref(manager.mainCamera->GetOwner())})
    object->SetActive(true);
  stick->Get<XStickControl>()->SetEnabled(true);
  heard.clear();
  Step(1);  // no tap of before is part of a double one
  touches.Press(0, Places[0]);
  Step();
  touches.Move(0, Places[0] + Vector2{0, 28});
  for (const int32_t place : {1, 2}) {
    touches.Press(1, Places[place]);
    Step();
    touches.Release(1);
    Step();
  }
  EXPECT_GT(ControlStickState::Instance().strength, 0);
  EXPECT_EQ(heard, "button nothing ");
  touches.Release(0);
  Step();
}

TEST_F(RandomFingers, LeaveNothingHeld) {
  MakeMissing();
  test::PlaySeeds("FINGER_GAMES", 200, [&](int seed) {
    Random::Engine().Seed(static_cast<uint32_t>(seed));
    Play();
    CheckRest();
    CheckAnswers();
    CheckRest();
  });
}
}  // namespace
}  // namespace view
