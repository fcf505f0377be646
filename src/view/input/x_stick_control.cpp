#include "view/input/x_stick_control.h"

#include <utility>

#include "lua/driver/tell_scripts.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/ui_rect.h"
#include "ui/widgets/x_button_hit_area.h"
#include "view/input/lua_game_state.h"

using namespace platform;

namespace {
constexpr float LeastStrength = 0.01f;

constexpr std::array AtRest{0.5f, 0.5f, 0.0f};
constexpr std::array InUse{1.0f, 1.0f, 1.0f};

Vector2 SizeOf(const Graphic& picture) { return picture.GetUiRect().GetRect().Size(); }
}  // namespace

void XStickControl::OnCreated() {
  const Ref<SceneObject> container = GetOwner().FindChild("Container_Stick");
  constexpr std::array Names{"Image_StickBG", "Image_ControlStick", "Image_Direction"};
  for (size_t i = 0; i < pictures.size(); ++i) pictures[i] = container->FindChild(Names[i])->Get<Graphic>();
  locater = container->Add<Locater>();
  GetOwner().Add<XButtonHitArea>();

  restPosition = locater->GetPosition();
  knobPosition = pictures[Knob]->GetTransform().GetLocalPosition();
  knobMiddle = Scale(SizeOf(*pictures[Knob]), {0.5f, -0.5f});
  arrowPosition = pictures[Arrow]->GetTransform().GetLocalPosition();
  SetAlphas(AtRest);
}

void XStickControl::SetAlphas(std::array<float, PictureCount> alphas) {
  for (size_t i = 0; i < pictures.size(); ++i) {
    color.a = alphas[i];
    pictures[i]->SetColor(color);
  }
}

// Scripts may hide or destroy the stick whenever they are told something, so each step finishes first what it
// does to the pictures.
void XStickControl::OnPressed(const Pointer& pointer) {
  if (isHeld) return;
  isHeld = true;
  fingerId = pointer.id;
  if (pointer.IsPrimary()) ComeUnder(pointer);
  TellHolder();
}

void XStickControl::ComeUnder(const Pointer& pointer) {
  const std::optional<Vector2> place =
      UiRect::Of(GetOwner()).ScreenToLocal(pointer.position, pointer.pressCamera);
  const Vector2 size{locater->GetWidth(), locater->GetHeight()};
  if (place) locater->SetPosition(*place + Scale(size, {-0.5f, 0.5f}));
  pictures[Arrow]->GetTransform().SetLocalPosition(arrowPosition);
}

void XStickControl::OnDragBegan(const Pointer& pointer) {
  if (!IsHeldBy(pointer)) return;
  isDragged = true;
  SetAlphas(InUse);
  TellScripts("CSCALL_PLAYER_COMMAND_MOVE_BY_STICK");
  if (!pointer.IsPrimary()) return;
  if (isDragged) LuaGameState::SetControlStickStrength(LeastStrength);
  if (isDragged) TellScripts("CSCALL_STICK_BEGIN_DRAG");
}

void XStickControl::OnDragged(const Pointer& pointer) {
  if (IsHeldBy(pointer) && pointer.IsPrimary()) OnDragStick(pointer);
}

void XStickControl::OnDragStick(const Pointer& pointer) {
  const std::optional<Vector2> place =
      UiRect::Of(locater->GetOwner()).ScreenToLocal(pointer.position, pointer.pressCamera);
  if (!place) return;
  const Vector2 middle = Vector2{knobPosition.x, knobPosition.y} + knobMiddle;
  const auto reach = static_cast<float>(MAX_DIS);
  Vector2 way = *place - middle;
  if (Length(way) >= reach) way = Unit(way) * reach;
  const Vector2 corner = middle + way - knobMiddle;
  pictures[Knob]->GetTransform().SetLocalPosition({corner.x, corner.y, 0});
  ShowDirectionImage(way);
  const bool wasHeld = isHeld;  // until a script hears of this
  LuaGameState::SetControlStickDirection(way);
  if (isHeld == wasHeld) LuaGameState::SetControlStickStrength(Length(way) / reach);
}

void XStickControl::ShowDirectionImage(Vector2 direction) {
  const float angle = Angle(direction, Original_Direction);
  Euler_Angles.z = direction.x > 0 ? 360 - angle : angle;
  pictures[Arrow]->GetTransform().SetLocalEulerAngles(Euler_Angles);
}

// After a release the stick rests already.
void XStickControl::OnDragEnded(const Pointer& pointer) {
  if (IsHeldBy(pointer)) Rest();
}

void XStickControl::OnReleased(const Pointer& pointer) {
  if (IsHeldBy(pointer)) ResetControlStick();
}

// The parts of the stick may have gone before it.
void XStickControl::ResetControlStick() {
  isHeld = false;
  fingerId = StickState::NoFinger;
  if (locater) {
    locater->SetPosition(restPosition);
    pictures[Arrow]->GetTransform().SetLocalPosition(HIDE_POSITION);
  }
  TellScripts("CSCALL_STICK_RESET");
  Rest();
}

void XStickControl::Rest() {
  if (locater) {
    SetAlphas(AtRest);
    pictures[Knob]->GetTransform().SetLocalPosition(knobPosition);
  }
  LuaGameState::SetControlStickDirection({});
  LuaGameState::SetControlStickStrength(0);
  if (std::exchange(isDragged, false)) TellScripts("CSCALL_STICK_END_DRAG");
}

// A stick that is off doesn't hear when its finger is lifted.
void XStickControl::OnDisabled() {
  if (isHeld) ResetControlStick();
  TellHolder();
}

void XStickControl::TellHolder() {
  if (toldHeld != isHeld) LuaGameState::SetControlStickIsDragging(toldHeld = isHeld);
  if (toldFingerId != fingerId) LuaGameState::SetControlStickFingerId(toldFingerId = fingerId);
}
