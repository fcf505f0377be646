#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "act/equip/act_equip.h"

// What one part of a look wears.
struct AvatarEquipInfo {
  int32_t equipID = 0;   // of the `ACTDataEquipment`; 0 or less is nothing
  int32_t particle = 0;  // as in `EquipChoice`
  int32_t flow = 0;
  // Rows of the table "color", which replace pure red, green and blue. 0 leaves the colour to the material.
  int32_t colorRID = 0, colorGID = 0, colorBID = 0;

  bool operator==(const AvatarEquipInfo&) const = default;

  // Access by the position in the text of a look, which `ModelEquipTools` tells.
  static constexpr size_t FirstColor = 3, Size = 6;
  int32_t Get(size_t index) const { return this->*Numbers[index]; }
  // Raises for an unknown colour.
  void Set(size_t index, int32_t number);

 private:
  static int32_t AvatarEquipInfo::*const Numbers[Size];
};

// One part of a look, and what sets it apart from the others.
struct EquipSlot {
  using Paths = std::vector<std::string>;

  static constexpr size_t Count = 7;
  // Null for hair and second weapons, which are no part of a look.
  static const EquipSlot* Find(ACTEquipmentType kind);

  ACTEquipmentType kind;
  size_t place;                             // of the part in the text of a look
  size_t choices;                           // how many of its numbers scripts may choose
  bool isNormalQuality;                     // in which quality it is worn
  int32_t (*getDefault)(int32_t vocation);  // null if nothing is worn by default
  Paths (*getPaths)(const ACTDataEquipment& data, int32_t flowID, bool isNormalQuality);

  int32_t GetDefault(int32_t vocation) const { return getDefault ? getDefault(vocation) : 0; }
  // What to put on the same part of a character.
  EquipChoice Choose(const AvatarEquipInfo& info) const;
  // The assets that the character will load for it.
  Paths GetPaths(const AvatarEquipInfo& info) const;
};

// The parts in the order in which they are put on.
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
