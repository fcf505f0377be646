#include "view/register_types.h"

#include "audio/audio_state.h"
#include "platform/script/binding.h"
#include "view/camera/camera_actions.h"
#include "view/camera/photograph_looks.h"
#include "view/camera/vorn_main_camera.h"
#include "view/input/lua_game_state.h"
#include "view/input/stick_states.h"
#include "view/input/x_stick_control.h"

namespace view {
namespace {
// What the scripts write to one of the sticks.
template <class Stick> void AddStick(platform::Rows<LuaGameState>& state, const std::string& name) {
  state.Field(name + "Direction", &StickState::direction, Stick::Instance)
      .Field(name + "Strength", &StickState::strength, Stick::Instance)
      .Field(name + "IsDragging", &StickState::isDragging, Stick::Instance)
      .Field(name + "FingerId", &StickState::fingerId, Stick::Instance);
}

void RegisterActions(platform::TypeRegistry& types) {
  types.Add<CameraAction, platform::Component>("CameraAction")
      .Field("run", &CameraAction::run)
      .Field("reset", &CameraAction::reset);
  types.Add<RotateCamera, CameraAction>("RotateCamera")
      .Field("target", &RotateCamera::target)
      .Field("rotation", &RotateCamera::rotation)
      .Field("distance", &RotateCamera::distance)
      .Field("rotationDuration", &RotateCamera::rotationDuration)
      .Field("rotationAccelerateRate", &RotateCamera::rotationAccelerateRate)
      .Field("distanceDuration", &RotateCamera::distanceDuration);
  types.Add<MoveCamera, CameraAction>("MoveCamera")
      .Field("rotation", &MoveCamera::rotation)
      .Field("rotationDuration", &MoveCamera::rotationDuration)
      .Field("rotationAccelerateRate", &MoveCamera::rotationAccelerateRate)
      .Field("position", &MoveCamera::position)
      .Field("positionDuration", &MoveCamera::positionDuration);
  types.Add<CameraLookAt, CameraAction>("CameraLookAt")
      .Field("target", &CameraLookAt::target)
      .Field("rotationDuration", &CameraLookAt::rotationDuration)
      .Field("rotationMinSpeed", &CameraLookAt::rotationMinSpeed)
      .Field("targetPosition", &CameraLookAt::targetPosition)
      .Field("positionDuration", &CameraLookAt::positionDuration);
}
}  // namespace

void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<VornMainCamera, platform::Component>("VornMainCamera");  // rides find it by this name
  RegisterActions(types);
  platform::Rows<LuaGameState> state = types.Add<LuaGameState>("LuaGameState");
  AddStick<ControlStickState>(state, "controlStick");
  AddStick<SkillStickState>(state, "skillStick");
  AddStick<LockStickState>(state, "lockStick");
  state.Field("controlStickStrengthFlag", &ControlStickState::strengthFlag, ControlStickState::Instance)
      .Field("bgMusicVolume", &AudioState::bgMusicVolume, AudioState::Instance)
      .Field("uiVolume", &AudioState::uiVolume, AudioState::Instance)
      .Field("speechVolume", &AudioState::speechVolume, AudioState::Instance)
      .Field("battleVolume", &AudioState::battleVolume, AudioState::Instance);
  const auto add = [&state](std::string_view name, auto member) {
    state.Field(name, member, LuaGameState::Instance);
  };
  add("lastControlStickStrengthFlag", &LuaGameState::lastControlStickStrengthFlag);
  add("isControlStickDirectionToLua", &LuaGameState::isControlStickDirectionToLua);
  add("isControlStickStrengthToLua", &LuaGameState::isControlStickStrengthToLua);
  add("isControlStickIsDraggingToLua", &LuaGameState::isControlStickIsDraggingToLua);
  add("isControlStickFingerIdToLua", &LuaGameState::isControlStickFingerIdToLua);
  add("skillDragState", &LuaGameState::skillDragState);
  state.Method("SetControlStickDirection", &LuaGameState::SetControlStickDirection)
      .Method("SetControlStickStrength", &LuaGameState::SetControlStickStrength)
      .Method("SetControlStickIsDragging", &LuaGameState::SetControlStickIsDragging)
      .Method("SetControlStickFingerId", &LuaGameState::SetControlStickFingerId)
      .Method("PlatfromIsAndroid", &LuaGameState::PlatfromIsAndroid)
      .Method("ScreenHasCutout", &LuaGameState::ScreenHasCutout);

  types.Add<XStickControl, platform::Component>("XStickControl")
      .Field("MAX_DIS", &XStickControl::MAX_DIS)
      .Field("color", &XStickControl::color)
      .Field("Euler_Angles", &XStickControl::Euler_Angles)
      .Field("Original_Direction", &XStickControl::Original_Direction)
      .Field("HIDE_POSITION", &XStickControl::HIDE_POSITION)
      .Method("OnPressed", &XStickControl::OnPressed)
      .Method("OnReleased", &XStickControl::OnReleased)
      .Method("OnDragBegan", &XStickControl::OnDragBegan)
      .Method("OnDragged", &XStickControl::OnDragged)
      .Method("OnDragEnded", &XStickControl::OnDragEnded)
      .Method("OnDragStick", &XStickControl::OnDragStick)
      .Method("ShowDirectionImage", &XStickControl::ShowDirectionImage)
      .Method("ResetControlStick", &XStickControl::ResetControlStick);
}

void AddLooks() {
  platform::Looks::Add("PhotographCopy", PhotographCopy);
  platform::Looks::Add("PhotographShrink", PhotographShrink);
  platform::Looks::Add("PhotographBlur", PhotographBlur);
}
}  // namespace view
