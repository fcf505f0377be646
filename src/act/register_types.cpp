#include "act/register_types.h"

#include "act/actor/act_action_controller.h"
#include "act/actor/actor_shake.h"
#include "act/actor/animation_event.h"
#include "act/preview/act_edit_conti_attack.h"
#include "act/preview/act_edit_ctrl_role_transform.h"
#include "act/preview/act_edit_driver.h"
#include "act/preview/act_edit_stand_by.h"
#include "act/system/space_tag_wall.h"
#include "platform/script/binding.h"

using platform::Component, platform::TypeRegistry;

namespace {
void RegisterPreviewSettings(TypeRegistry& types) {
  using KeyAction = ACTDataSettingKeyAction;
  types.Add<KeyAction>("ACTDataSettingKeyAction")
      .NeedsAllFields()
      .Field("KeyCode", &KeyAction::KeyCode)
      .Field("ActionID", &KeyAction::ActionID);
  types.Add<ACTDataSetting>("ACTDataSetting")
      .Field("Actor", &ACTDataSetting::Actor)
      .Field("KeyActionList", &ACTDataSetting::KeyActionList);

  types.Add<ACTDataSettingAction>("ACTDataSettingAction")
      .Field("Enable", &ACTDataSettingAction::Enable)
      .Field("ActionID", &ACTDataSettingAction::ActionID)
      .Field("CutTime", &ACTDataSettingAction::CutTime);
  types.Add<ACTDataSettingContiAttack>("ACTDataSettingContiAttack")
      .Field("Actor", &ACTDataSettingContiAttack::Actor)
      .Field("ActionArr", &ACTDataSettingContiAttack::ActionArr);

  types.Add<ACTDataSettingStandBy>("ACTDataSettingStandBy")
      .Field("Actor", &ACTDataSettingStandBy::Actor)
      .Field("ActionIdList", &ACTDataSettingStandBy::ActionIdList)
      .Field("MinDuration", &ACTDataSettingStandBy::MinDuration)
      .Field("MaxDuration", &ACTDataSettingStandBy::MaxDuration);

  types.Add<ACTEditRoleInfo>("ACTEditRoleInfo")
      .Field("role", &ACTEditRoleInfo::role)
      .Field("positionBak", &ACTEditRoleInfo::positionBak)
      .Field("rotationBak", &ACTEditRoleInfo::rotationBak);
}

// Buttons of their scenes call the handlers.
void RegisterPreviews(TypeRegistry& types) {
  types.Add<ACTEditDriver, Component>("ACTEditDriver")
      .Saved("CustomSetting", &ACTEditDriver::CustomSetting)
      .Saved("CurrentSelectSkillID", &ACTEditDriver::CurrentSelectSkillID)
      .Handler("PlayAction", &ACTEditDriver::PlayAction);
  types.Add<ACTEditContiAttack, Component>("ACTEditContiAttack")
      .Saved("CustomSettingContiAttack", &ACTEditContiAttack::CustomSettingContiAttack)
      .Handler("PlayAction", &ACTEditContiAttack::PlayAction);
  types.Add<ActEditStandBy, Component>("ActEditStandBy")
      .Saved("CustomSettingStandBy", &ActEditStandBy::CustomSettingStandBy)
      .Handler("Play", &ActEditStandBy::Play)
      .Handler("PlayStandByAction", &ActEditStandBy::PlayStandByAction)
      .Handler("StopStandByAction", &ActEditStandBy::StopStandByAction);
  types.Add<ACTEditCtrlRoleTransform, Component>("ACTEditCtrlRoleTransform")
      .Saved("theAttacker", &ACTEditCtrlRoleTransform::theAttacker)
      .Saved("theVictime", &ACTEditCtrlRoleTransform::theVictime)
      .Handler("SaveTransformInfo", &ACTEditCtrlRoleTransform::SaveTransformInfo)
      .Handler("ReadTransformInfo", &ACTEditCtrlRoleTransform::ReadTransformInfo)
      .Handler("CtrlTransform", &ACTEditCtrlRoleTransform::CtrlTransform);
}
}  // namespace

void act::RegisterTypes(TypeRegistry& types) {
  types.Add<ACTActor, Component>("ACTActor");
  types.Add<ACTActionController, Component>("ACTActionController");
  types.Add<ActorShake, Component>("ActorShake")
      .Saved("id", &ActorShake::id)
      .Handler("StartShake", &ActorShake::StartShake);
  types.Add<AnimationEvent, Component>("AnimationEvent")
      .Handler("OnEvent", &AnimationEvent::OnEvent)
      .Handler("OnRider", &AnimationEvent::OnRider)
      .Handler("OnFoot", &AnimationEvent::OnFoot);
  types.Add<ACTTagWeapon, Component>("ACTTagWeapon").Saved("WeaponID", &ACTTagWeapon::WeaponID);
  types.Add<ACTWeaponColliderPoint, Component>("ACTWeaponColliderPoint");
  types.Add<SpaceTagWall, Component>("SpaceTagWall").Saved("TypeID", &SpaceTagWall::TypeID);
  RegisterPreviewSettings(types);
  RegisterPreviews(types);
}
