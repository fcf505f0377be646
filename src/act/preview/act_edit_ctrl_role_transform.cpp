#include "act/preview/act_edit_ctrl_role_transform.h"

#include <fmt/format.h>

#include "act/system/act_logger.h"

namespace {
constexpr std::string_view Attacker = "攻击者";
constexpr std::string_view Victim = "受击者";
}  // namespace

void ACTEditRoleInfo::SaveTransformInfo(std::string_view name) {
  if (!role) {
    return ACTLogger::Error(
        fmt::format("<color=#FF0000>[SaveTransformInfo]=>{}没有指定角色,所以保存不了！"
                    "请把角色拖上去,不要这么粗心-_-</color>",
                    name));
  }
  positionBak = role->GetPosition();
  rotationBak = role->GetRotation();
}

void ACTEditRoleInfo::ReadTransformInfo(std::string_view name) const {
  if (!role) {
    return ACTLogger::Error(
        fmt::format("[SaveTransformInfo]=>{}没有指定角色,所以读取不了！"
                    "请把角色拖上去,不要这么粗心-_-</color>",
                    name));
  }
  role->SetPosition(positionBak);
  role->SetRotation(rotationBak);
}

void ACTEditCtrlRoleTransform::SaveTransformInfo() {
  theAttacker.SaveTransformInfo(Attacker);
  theVictime.SaveTransformInfo(Victim);
}

void ACTEditCtrlRoleTransform::ReadTransformInfo() const {
  theAttacker.ReadTransformInfo(Attacker);
  theVictime.ReadTransformInfo(Victim);
}

void ACTEditCtrlRoleTransform::CtrlTransform(const platform::Action<>& attackerCallBack,
                                             const platform::Action<>& victimCallBack) const {
  attackerCallBack();
  victimCallBack();
}
