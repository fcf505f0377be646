// One finger holds the stick and steers a guard, while another taps the ground, a wolf, a button and nothing,
// and swipes. Then somebody at a desktop does the same with mouse, wheel and keys.

#include <filesystem>

#include "act/actor/actor_select_trigger.h"
#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/hand.h"
#include "demo/hero.h"
#include "demo/phone.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "lua/driver/lua_driver.h"
#include "platform/controls/button.h"
#include "platform/core/device.h"
#include "platform/input/keyboard.h"
#include "platform/input/mouse.h"
#include "platform/scene/scene.h"
#include "view/camera/camera_manager.h"
#include "view/input/x_stick_control.h"

namespace demo {
namespace {
using namespace platform;

constexpr uint32_t WolfId = 77;
// Places on the screen.
constexpr Vector2 StickPlace{170, 170}, MeadowPlace{900, 300};

// Tells what the event bus says of touches.
class TouchListener final : public Object {
 public:
  explicit TouchListener(Tour& tour) : tour(tour) {
    const TouchEvents& names = TouchEvents::Instance();
    EventDispatcher::AddEventListener<&TouchListener::OnEntity>(names.ON_TOUCH_ENTITY, this);
    EventDispatcher::AddEventListener<&TouchListener::OnGround>(names.ON_TOUCH_TERRAIN, this);
    EventDispatcher::AddEventListener<&TouchListener::OnNothing>(names.ON_TOUCH_BLANK_SPACE, this);
    EventDispatcher::AddEventListener<&TouchListener::OnNothingTwice>(names.ON_DOUBLE_TOUCH_BLANK_SPACE,
                                                                      this);
    EventDispatcher::AddEventListener<&TouchListener::OnSwipe>(names.ON_SLIDE_UP, this);
  }

  // The touches that were heard since the last call.
  std::string Take() { return std::exchange(heard, {}); }

 private:
  void OnEntity(uint32_t id) { Hear(fmt::format("character {}", id)); }
  void OnGround(Vector3 place) { Hear(fmt::format("the ground at {}", ToText(place))); }
  void OnNothing() { Hear("nothing"); }
  void OnNothingTwice() { Hear("nothing twice"); }
  void OnSwipe(Vector3 /*place*/) { Hear("a swipe up"); }

  void Hear(const std::string& what) {
    tour.Tell("  The event bus tells of {}.", what);
    heard += what + "; ";
  }

  Tour& tour;
  std::string heard;
};

// The camp with the guard, a wolf to be tapped, and the interface that a script shows.
struct Playground final : Object {
  explicit Playground(Tour& tour) : tour(tour), stage(tour, Stage::Eye::OfGame) {
    stage.LoadCamp();
    hero.emplace(tour, Vector3{2, 0, -9}, 0);
    wolf = Take(tour, WolfRecord, {-3, 0, 1}, 150);
    wolf->SetLayer(PhysicsLayerDefine::Instance().Monster, false);
    wolf->GetOwner().Add<ActorSelectTrigger>()->id = WolfId;
    LuaDriver::Instance()->DoString("require('controls').Show()");
    tour.StepUntil("the stick", [] { return !Scenes::FindAll<XStickControl>().empty(); });
    horn = Scenes::Find("UIRoot/LayerUIMain/Button_Horn");
    horn->Get<Button>()->clicked.Add(Action<>::Of<&Playground::OnHorn>(this));
  }
  ~Playground() override { GiveBack(*wolf); }

  void OnHorn() { ++calls; }
  Vector2 WolfOnScreen() const {
    const Vector3 pixel =
        CameraManager::GetInstance().Camera()->WorldToScreen(wolf->GetPosition() + Vector3::Up * 0.5f);
    return {pixel.x, pixel.y};
  }
  void TellWay(std::string_view how) const {
    tour.Tell("{}, the guard gets to {}.", how, ToText(hero->Model().GetPosition()));
  }

  Tour& tour;
  Stage stage;
  std::optional<Hero> hero;
  Ref<ACTActor> wolf;
  Ref<SceneObject> horn;
  int calls = 0;
};

void ExpectHeard(TouchListener& listener, std::string_view what) {
  Tour::Expect(what, listener.Take().find(what) != std::string::npos);
}

void PlayOnPhone(Tour& tour) {
  Playground playground(tour);
  TouchListener listener(tour);
  Hand hand(tour);
  const Vector3 start = playground.hero->Model().GetPosition();
  hand.Press(0, StickPlace);
  hand.Move({{0, StickPlace + Vector2{20, 50}}}, 5);
  tour.Step(30);
  playground.TellWay("A finger pushes the stick forward: a second later");
  tour.TakePicture("stick");
  Tour::Expect("a way forward", playground.hero->Model().GetPosition().z > start.z + 3);

  tour.Tell("The finger stays on the stick. Another taps the ground, the wolf and the horn.");
  hand.Move({{0, StickPlace + Vector2{-50, 0}}}, 5);
  hand.Tap(1, MeadowPlace);
  ExpectHeard(listener, "the ground at");
  hand.Tap(1, playground.WolfOnScreen());
  ExpectHeard(listener, "character 77");
  hand.Tap(1, {1185, 95});
  tour.Tell("  The horn has sounded {} time(s).", playground.calls);
  Tour::Expect("a horn and nothing else", playground.calls == 1 && listener.Take().empty());
  tour.Step(15);
  tour.Tell("It taps the meadow twice, and swipes.");
  hand.Tap(1, MeadowPlace);
  hand.Tap(1, MeadowPlace);
  ExpectHeard(listener, "nothing twice");
  hand.Press(1, {640, 250});
  hand.Move({{1, {645, 420}}}, 4);
  hand.Lift(1);
  ExpectHeard(listener, "a swipe up");
  playground.TellWay("All the while the stick has pointed to the left");
  hand.Lift(0);
  const Vector3 end = playground.hero->Model().GetPosition();
  tour.Step(15);
  Tour::Expect("a guard who stands", Distance(end, playground.hero->Model().GetPosition()) < 0.2f);
}

void Click(Tour& tour, size_t button, Vector2 place, Vector2 way = {}) {
  Mouse::Instance().MoveTo(place);
  Mouse::Instance().Press(button);
  tour.Step();
  Mouse::Instance().MoveTo(place + way);
  Mouse::Instance().Release(button);
  tour.Step();
}

void PlayAtDesktop(Tour& tour) {
  constexpr size_t Left = 0, Right = 1;
  Playground playground(tour);
  TouchListener listener(tour);
  Hero& hero = *playground.hero;
  for (const Key key : {Key::W, Key::Left}) Keyboard::Instance().Press(key);
  tour.Step(30);
  for (const Key key : {Key::W, Key::Left}) Keyboard::Instance().Release(key);
  tour.Step(10);
  playground.TellWay("With W and the left arrow held for a second");
  Tour::Expect("a way to the left", hero.Model().GetPosition().x < 0);

  tour.Tell("The left button taps the wolf, the horn and nothing, the right one the ground, and swipes.");
  Click(tour, Left, playground.WolfOnScreen());
  ExpectHeard(listener, "character 77");
  Click(tour, Left, {1185, 95});
  Tour::Expect("a horn and nothing else", playground.calls == 1 && listener.Take().empty());
  Click(tour, Left, MeadowPlace);
  ExpectHeard(listener, "nothing");
  Click(tour, Right, MeadowPlace);
  ExpectHeard(listener, "the ground at");
  Click(tour, Right, MeadowPlace, {5, 170});
  ExpectHeard(listener, "a swipe up");

  CameraManager::GetInstance().SetLockingTarget(CameraSlotOf(hero.Model()));
  tour.Step(5);
  tour.Tell("Locked on somebody, the camera is at {}.", CameraPose());
  Mouse::Instance().Turn(2);
  tour.Step(15);
  tour.Tell("After two notches of the wheel: {}.", CameraPose());
  Mouse::Instance().Press(Left);
  for (int frame = 0; frame < 15; ++frame) {
    Mouse::Instance().MoveTo(MeadowPlace - Vector2{30.0f * frame, 0});
    tour.Step();
  }
  Mouse::Instance().Release(Left);
  tour.Step();
  tour.Tell("After a drag to the left: {}.", CameraPose());
  tour.TakePicture("desktop");
}
}  // namespace

void PlayInput(Tour& tour) {
  tour.ShowOnly({"Controls:"});
  Phone phone(tour);
  phone.StartPastTheBar();
  PlayOnPhone(tour);

  // At a desktop the client writes into its content folder, so it gets a copy.
  const TemporaryFolder copy;
  std::filesystem::copy(tour.ContentFolder(), copy.Path(), std::filesystem::copy_options::recursive);
  tour.ShutDown();
  tour.Tell("And now at a desktop.");
  tour.Options().platform = static_cast<int32_t>(RuntimePlatform::WindowsPlayer);
  tour.Options().contentFolder = copy.Path();
  phone.StartPastTheBar();
  PlayAtDesktop(tour);
  tour.Stop();
}
}  // namespace demo
