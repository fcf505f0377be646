#pragma once

#include <array>
#include <cstdint>

#include "platform/math/color.h"
#include "platform/ui/graphic.h"
#include "platform/ui/pointer.h"
#include "ui/widgets/hide_position.h"
#include "ui/widgets/locater.h"
#include "view/input/stick_states.h"

// The stick on the screen that steers the player. It jumps under the finger that presses it, and its knob
// goes with that finger. `LuaGameState` hears where the stick points. Below its object lie "Container_Stick"
// and in that the images; positions are in their units.
class XStickControl final : public platform::Component,
                            public platform::PressHandler,
                            public platform::DragHandler {
 public:
  using Vector2 = platform::Vector2;
  using Vector3 = platform::Vector3;
  using Pointer = platform::Pointer;

  static constexpr int kLateOrder = 60;

  // What scripts may change.
  int32_t MAX_DIS = 56;                            // how far the knob goes, which is full strength
  platform::Color color = platform::Color::White;  // of the images; only their alphas differ
  Vector3 Euler_Angles;                            // of the arrow
  Vector2 Original_Direction{0, 1};                // where the arrow points with angle 0
  Vector3 HIDE_POSITION = ui::HidePosition;        // of the arrow

  // Only the finger that holds the stick counts. The right and the middle button of the mouse hold it, but
  // don't steer.
  void OnPressed(const Pointer& pointer) override;
  void OnReleased(const Pointer& pointer) override;
  void OnDragBegan(const Pointer& pointer) override;
  void OnDragged(const Pointer& pointer) override;
  void OnDragEnded(const Pointer& pointer) override;

  void OnDragStick(const Pointer& pointer);
  void ShowDirectionImage(Vector2 direction);
  // Lets go of the finger.
  void ResetControlStick();

 private:
  enum Picture { Background, Knob, Arrow, PictureCount };

  void OnCreated() override;
  void OnDisabled() override;
  void OnLateFrame() override { TellHolder(); }

  bool IsHeldBy(const Pointer& pointer) const { return isHeld && pointer.id == fingerId; }
  void ComeUnder(const Pointer& pointer);
  void SetAlphas(std::array<float, PictureCount> alphas);
  void Rest();
  void TellHolder();

  platform::Ref<Locater> locater;  // of the container
  std::array<platform::Ref<platform::Graphic>, PictureCount> pictures;
  Vector2 restPosition;  // of the container
  Vector3 knobPosition;  // at rest
  Vector2 knobMiddle;    // from its position
  Vector3 arrowPosition;

  bool isHeld = false;
  bool isDragged = false;
  int32_t fingerId = StickState::NoFinger;  // who holds it
  bool toldHeld = false;
  int32_t toldFingerId = StickState::NoFinger;
};
