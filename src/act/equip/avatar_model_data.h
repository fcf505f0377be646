#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "act/equip/act_equip.h"

// What a look has in one place.
struct AvatarEquipInfo {
  int32_t equipID = 0;  // of its record; 0 or less is nothing
  int32_t particle = 0;
  int32_t flow = 0;
  // Rows of the table color, for what is painted in pure red, green and blue. 0 leaves that to
  // the material.
  int32_t colorRID = 0, colorGID = 0, colorBID = 0;

  bool operator==(const AvatarEquipInfo&) const = default;

  // The same numbers in the order in which texts have them.
  static constexpr size_t FirstColor = 3, Size = 6;
  int32_t Get(size_t index) const { return this->*Numbers[index]; }
  // Raises for a colour that there is not.
  void Set(size_t index, int32_t number);

 private:
  static int32_t AvatarEquipInfo::*const Numbers[Size];
};

// One of the places of a look, and what sets it apart.
struct EquipSlot {
  using Paths = std::vector<std::string>;

  static constexpr size_t Count = 7;
  // Null for hair and second weapons, which no look has.
  static const EquipSlot* Find(ACTEquipmentType kind);

  ACTEquipmentType kind;
  size_t place;                             // in a text
  size_t choices;                           // so many of its numbers are the scripts' to choose
  bool isNormalQuality;                     // when worn
  int32_t (*getDefault)(int32_t vocation);  // null where nothing is worn by default
  Paths (*getPaths)(const ACTDataEquipment& data, int32_t flowID, bool isNormalQuality);

  int32_t GetDefault(int32_t vocation) const { return getDefault ? getDefault(vocation) : 0; }
  // For the part of a character that is to wear it.
  EquipChoice Choose(const AvatarEquipInfo& info) const;
  // The assets that this part will load.
  Paths GetPaths(const AvatarEquipInfo& info) const;
};

// In the order in which they are put on.
extern const std::array<EquipSlot, EquipSlot::Count> EquipSlots;

// The whole look of somebody.
class AvatarModelData {
 public:
  // Both raise for a kind that no look has.
  AvatarEquipInfo& GetEquipInfo(ACTEquipmentType kind) { return equips[PlaceOf(kind)]; }
  const AvatarEquipInfo& GetEquipInfo(ACTEquipmentType kind) const { return equips[PlaceOf(kind)]; }

  bool operator==(const AvatarModelData&) const = default;

 private:
  static size_t PlaceOf(ACTEquipmentType kind);

  std::array<AvatarEquipInfo, EquipSlot::Count> equips;
};
