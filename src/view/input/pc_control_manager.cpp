#include "view/input/pc_control_manager.h"

#include <algorithm>
#include <initializer_list>

#include "foundation/system/engine_prop_utils.h"
#include "platform/input/axes.h"
#include "platform/ui/debug_gui.h"
#include "platform/ui/pointers.h"
#include "view/input/control_modes.h"
#include "view/input/free_camera.h"
#include "view/input/steered_player.h"
#include "view/input/stick_states.h"

using namespace platform;

namespace {
constexpr float FullPush = 100;
constexpr Key NumberKeys[] = {Key::Digit1, Key::Digit2, Key::Digit3, Key::Digit4};
constexpr Key LetterKeys[] = {Key::Q, Key::W, Key::E, Key::R};

bool IsAnyHeld(std::initializer_list<Key> keys) {
  return std::ranges::any_of(keys, [](Key key) { return Keyboard::Instance().IsHeld(key); });
}

void PushStick(Vector2 axes) {
  ControlStickState& stick = ControlStickState::Instance();
  stick.direction = axes * FullPush;
  stick.strength = Length(axes);
}

void Zoom() {
  if (IsAnyHeld({Key::Equals, Key::KeypadPlus})) {
    view::ZoomCamera(true);
  } else if (IsAnyHeld({Key::Minus, Key::KeypadMinus})) {
    view::ZoomCamera(false);
  }
}
}  // namespace

void PCControlManager::PlayerKeyboardCtrl() {
  if (!GMState::Instance().keyboardCtrl || !SteeredPlayer::ThePlayer()) return;
  const bool isTyping = IsTyping();
  if (!isTyping) NoteSkillKeys();
  if (ControlStickState::Instance().isDragging) return;
  PushStick(isTyping ? Vector2() : Vector2{Axes::Get(Horizontal), Axes::Get(Vertical)});
  if (!isTyping) Zoom();
}

void PCControlManager::NoteSkillKeys() {
  for (const Key key : view::GetSkillKeyMode() == SkillKeyMode::QWER ? LetterKeys : NumberKeys) {
    if (Keyboard::Instance().WentDown(key)) keyCodeDict[key] = EnginePropUtils::Now();
  }
}

bool PCControlManager::IsTyping() {
  if (DebugGui::Instance().HasFocus()) return true;
  const Ref<SceneObject> selected = Pointers::Instance().GetSelected();
  if (!selected) return false;
  if (selected != hasSelectedGameObject) {
    hasSelectedGameObject = selected;
    hasInputFieldComponent = static_cast<bool>(selected->Get("InputField"));
  }
  return hasInputFieldComponent;
}
