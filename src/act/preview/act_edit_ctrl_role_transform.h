#pragma once

#include <string_view>

#include "platform/core/delegate.h"
#include "platform/scene/component.h"
#include "platform/scene/transform.h"

// A character of a preview, and where it stood when that was last saved.
struct ACTEditRoleInfo {
  void SaveTransformInfo(std::string_view name);
  void ReadTransformInfo(std::string_view name) const;

  platform::Ref<platform::Transform> role;
  platform::Vector3 positionBak;
  platform::Quaternion rotationBak;
};

// Saves where the two fighters of a preview stand, and puts them back. A missing fighter is logged.
class ACTEditCtrlRoleTransform final : public platform::Component {
 public:
  void SaveTransformInfo();
  void ReadTransformInfo() const;
  void CtrlTransform(const platform::Action<>& attackerCallBack,
                     const platform::Action<>& victimCallBack) const;

  ACTEditRoleInfo theAttacker;
  ACTEditRoleInfo theVictime;
};
