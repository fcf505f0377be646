#include "act/equip/avatar_model_data.h"

#include <algorithm>

#include "act/equip/act_equip_weapon.h"
#include "act/equip/mesh_equip.h"
#include "act/system/act_runtime_data.h"
#include "config/lookups/creature_lookups.h"
#include "config/lookups/text_lookups.h"

using platform::Error;

constinit int32_t AvatarEquipInfo::*const AvatarEquipInfo::Numbers[] = {
    &AvatarEquipInfo::equipID,  &AvatarEquipInfo::particle, &AvatarEquipInfo::flow,
    &AvatarEquipInfo::colorRID, &AvatarEquipInfo::colorGID, &AvatarEquipInfo::colorBID};

void AvatarEquipInfo::Set(size_t index, int32_t number) {
  if (index >= FirstColor && number != 0 && !color_helper::GetColorData(number))
    throw Error("there is no colour {}", number);
  this->*Numbers[index] = number;
}

namespace {
using Paths = EquipSlot::Paths;

Paths MeshPaths(const ACTDataEquipment& data, int32_t flowID, bool isNormalQuality) {
  return MeshEquip::GetResourcePaths(data, flowID, isNormalQuality, false);
}
Paths WeaponPaths(const ACTDataEquipment& data, int32_t, bool isNormalQuality) {
  return ACTEquipWeapon::GetResourcePaths(data, isNormalQuality);
}
Paths ObjectPath(const ACTDataEquipment& data, int32_t, bool isNormalQuality) {
  return {ACTEquipComponent::GetResourcePath(data, isNormalQuality)};
}

using enum ACTEquipmentType;
using Role = role_data_helper;

// What scripts may choose of a part.
enum Choices : size_t {
  PieceAlone = 1,
  AllButColors = AvatarEquipInfo::FirstColor,
  Everything = AvatarEquipInfo::Size
};
constexpr bool Normal = true, Low = false;  // quality
}  // namespace

constinit const std::array<EquipSlot, EquipSlot::Count> EquipSlots = {{
    {Head, 6, AllButColors, Low, Role::GetDefaultHead, MeshPaths},
    {Cloth, 0, Everything, Normal, Role::GetDefaultCloth, MeshPaths},
    {Manteau, 1, Everything, Normal, nullptr, MeshPaths},
    {Weapon, 3, Everything, Normal, Role::GetDefaultWeapon, WeaponPaths},
    {Wing, 4, AllButColors, Low, nullptr, ObjectPath},
    {Effect, 5, PieceAlone, Low, nullptr, ObjectPath},
    {Guard, 2, PieceAlone, Low, nullptr, ObjectPath},
}};

const EquipSlot* EquipSlot::Find(ACTEquipmentType kind) {
  const auto* found = std::ranges::find(EquipSlots, kind, &EquipSlot::kind);
  return found == EquipSlots.end() ? nullptr : found;
}

EquipChoice EquipSlot::Choose(const AvatarEquipInfo& info) const {
  EquipChoice choice{.equipID = std::max(info.equipID, 0),
                     .particleID = info.particle,
                     .flowID = info.flow,
                     .isNormalQuality = isNormalQuality};
  if (choices > AvatarEquipInfo::FirstColor) {
    choice.tints = {color_helper::GetColorString(info.colorRID), color_helper::GetColorString(info.colorGID),
                    color_helper::GetColorString(info.colorBID)};
  }
  return choice;
}

Paths EquipSlot::GetPaths(const AvatarEquipInfo& info) const {
  const ACTEquip::Record record = ACTRunTimeData::GetEquipmentData(info.equipID);
  return record ? getPaths(*record, info.flow, isNormalQuality) : Paths();
}

size_t AvatarModelData::PlaceOf(ACTEquipmentType kind) {
  const EquipSlot* slot = EquipSlot::Find(kind);
  if (!slot) throw Error("no look has equipment of the kind {}", static_cast<int>(kind));
  return slot->place;
}
