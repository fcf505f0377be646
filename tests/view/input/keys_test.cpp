// What the keys of a desktop and a phone's back key do.

#include "engine/core/constants/platform_helper.h"
#include "foundation/system/system_config.h"
#include "platform/controls/input_field.h"
#include "platform/core/device.h"
#include "platform/input/touches.h"
#include "platform/ui/pointers.h"
#include "support/allocations.h"
#include "support/script_test.h"
#include "view/camera/camera_test.h"
#include "view/input/escape_response.h"
#include "view/input/finger_response.h"
#include "view/input/keyboard_manager.h"
#include "view/input/steered_player.h"
#include "view/input/stick_states.h"

namespace view {
namespace {
using namespace platform;

class Keys : public CameraTest {
 protected:
  Keys() {
    SteeredPlayer::ThePlayer() = player;
    PlatformHelper::SetPlatformMode(PlatformMode::PC);
    KeyboardManager::GetInstance();
  }

  static void Hold(std::initializer_list<Key> keys) {
    for (int key = 0; key < static_cast<int>(Key::Count); ++key) Keyboard::Instance().Release(Key{key});
    for (const Key key : keys) Keyboard::Instance().Press(key);
    Step();
  }

  struct : Entity, SteeredPlayer {
  } player;
  ControlStickState& stick = ControlStickState::Instance();
};

TEST_F(Keys, MoveThePlayer) {
  const struct {
    std::initializer_list<Key> keys;
    Vector2 direction;
    float strength;
  } Cases[] = {{{Key::W}, {0, 100}, 1},
               {{Key::Down, Key::D}, {100, -100}, std::sqrt(2.0f)},
               {{Key::Left, Key::Right}, {0, 0}, 0}};
  for (const auto& [keys, direction, strength] : Cases) {
    Hold(keys);
    EXPECT_THAT(stick.direction, test::IsNear(direction));
    EXPECT_FLOAT_EQ(stick.strength, strength);
  }
}

TEST_F(Keys, LeaveTheStickToAFingerAndToATouchScreen) {
  stick.isDragging = true;
  Hold({Key::W, Key::Equals});
  EXPECT_EQ(stick.strength, 0);
  EXPECT_EQ(camera.GetDistance(), 12);
  stick.isDragging = false;
  PlatformHelper::SetPlatformMode(PlatformMode::MOBILE);
  Hold({Key::W});
  EXPECT_EQ(stick.strength, 0);
}

TEST_F(Keys, Zoom) {
  Hold({Key::KeypadPlus, Key::Minus});
  EXPECT_EQ(camera.GetDistance(), 12.5f);
  Hold({Key::Minus});
  EXPECT_EQ(camera.GetDistance(), 12);
}

TEST_F(Keys, WriteWhileATextFieldHasTheFocus) {
  struct Field : InputField {};  // as the game's own
  const Ref<SceneObject> field = SceneObject::Create("field");
  field->Add<Field>();
  Hold({Key::W, Key::Equals});
  const float distance = camera.GetDistance();
  Pointers::Instance().Select(field);
  Step();
  EXPECT_EQ(stick.strength, 0);
  EXPECT_EQ(camera.GetDistance(), distance);
  Pointers::Instance().Select(SceneObject::Create("button"));
  Step();
  EXPECT_EQ(stick.strength, 1);
}

TEST_F(Keys, AndFingersAllocateNothing) {
  camera.GetOwner().Add<FingerResponse>();
  Touches::Instance().Press(0, {600, 300});
  Hold({Key::W, Key::Equals});
  Step(0.1, 3);
  Touches::Instance().Move(0, {610, 320});
  EXPECT_EQ(test::CountAllocations([] { Step(); }), 0);
}

TEST_F(Keys, OfSkillsKeepTheirTimes) {
  PCControlManager controls;
  const auto press = [&] {
    Hold({Key::Digit1, Key::Q});
    controls.PlayerKeyboardCtrl();
    return std::exchange(controls.keyCodeDict, {});
  };
  EXPECT_THAT(press(), testing::ElementsAre(testing::Pair(Key::Digit1, testing::DoubleEq(0.1))));
  Hold({});
  player.control_setting_web_player = player.control_setting_lol_move = 2;
  EXPECT_THAT(press(), testing::ElementsAre(testing::Key(Key::Q)));
}

TEST_F(Keys, HaveNamesInTheSettings) {
  const KeyboardManager& keyboard = KeyboardManager::GetInstance();
  const auto describe = [&](uint8_t chosen, uint8_t lol, uint8_t web) {
    player.control_setting_chosen = chosen;
    player.control_setting_lol_move = lol;
    player.control_setting_web_player = web;
    return fmt::format("{}: {}", keyboard.GetChosenMode(), keyboard.GetCurrentSkillString());
  };
  EXPECT_EQ(describe(1, 2, 0), "0: 1 2 3 4");
  EXPECT_EQ(describe(1, 0, 2), "0: Q W E R");
  EXPECT_EQ(describe(2, 2, 0), "1: Q W E R");
  EXPECT_EQ(describe(2, 1, 2), "1: 1 2 3 4");
}

class BackKey : public test::ScriptTest {
 protected:
  // At 0.5, 0.75, 1.25 and 1.5 s.
  std::string HeardPresses() {
    RunMain("Hear('CSCALL_KEY_DOWN_ESCAPE')");
    SceneObject::Create("driver")->Add<EscapeResponse>();
    std::string heard;
    for (const double seconds : {0.5, 0.25, 0.5, 0.25}) {
      Keyboard::Instance().Press(Key::Escape);
      Keyboard::Instance().Release(Key::Escape);
      Step(seconds);
      heard += TakeCalls().empty() ? '-' : '+';
    }
    return heard;
  }
};

TEST_F(BackKey, ReachesTheScriptsOnceInHalfASecond) { EXPECT_EQ(HeardPresses(), "-+-+"); }

TEST_F(BackKey, AlwaysReachesThemInAnEditor) {
  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  Restart();
  SystemConfig::Instance().ReleaseMode = true;  // which reads the test's scripts
  EXPECT_EQ(HeardPresses(), "++++");
}
}  // namespace
}  // namespace view
