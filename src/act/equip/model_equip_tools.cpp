#include "act/equip/model_equip_tools.h"

#include <fmt/ranges.h>

#include "act/actor/act_actor.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"

using foundation::ParseNumber, foundation::Split;
using platform::Error;

namespace {
std::string Write(ACTEquipmentType kind, const AvatarEquipInfo& info) {
  return fmt::format("{}:{},{},{},{},{},{}", static_cast<int>(kind), info.equipID, info.particle, info.flow,
                     info.colorRID, info.colorGID, info.colorBID);
}

// An entry may leave the colours out.
void ReadEntry(std::string_view entry, AvatarModelData& data) {
  const std::vector<std::string_view> parts = Split(entry, ':');
  if (parts.size() < 2) throw Error("\"{}\" has no \":\"", entry);
  AvatarEquipInfo& info = data.GetEquipInfo(ACTEquipmentType(ParseNumber<int32_t>(parts[0])));
  const std::vector<std::string_view> numbers = Split(parts[1], ',');
  const bool hasColors = numbers.size() > AvatarEquipInfo::FirstColor;
  const size_t count = hasColors ? AvatarEquipInfo::Size : AvatarEquipInfo::FirstColor;
  for (size_t i = 0; i < count; ++i) {
    if (i == numbers.size()) throw Error("\"{}\" ends too early", entry);
    info.Set(i, ParseNumber<int32_t>(numbers[i]));
  }
}
}  // namespace

AvatarModelData ModelEquipTools::CreateAvatarModelData(int32_t vocation, std::string_view equipInfoStr) {
  AvatarModelData data;
  for (const EquipSlot& slot : EquipSlots) data.GetEquipInfo(slot.kind).equipID = slot.GetDefault(vocation);
  ResetAvatarModelDataByString(data, equipInfoStr);
  return data;
}

AvatarModelData ModelEquipTools::CreateNpcModelData(std::string_view equipInfoStr) {
  AvatarModelData data;
  ResetAvatarModelDataByString(data, equipInfoStr);
  return data;
}

void ModelEquipTools::ResetAvatarModelDataByString(AvatarModelData& data, std::string_view equipInfoStr) try {
  for (const std::string_view entry : Split(equipInfoStr, ';')) {
    if (!entry.empty()) ReadEntry(entry, data);
  }
} catch (const std::exception& error) {
  LoggerHelper::Error("equipInfoStr:{0}\n{1}", equipInfoStr, error.what());
}

std::string ModelEquipTools::CalculateEquipInfoStr(const AvatarModelData& data) {
  std::array<std::string, EquipSlot::Count> entries;
  for (const EquipSlot& slot : EquipSlots)
    entries[slot.place] = Write(slot.kind, data.GetEquipInfo(slot.kind));
  return fmt::format("{}", fmt::join(entries, ";"));
}

void ModelEquipTools::ResetActorByAvatarModelData(ACTActor& actor, const AvatarModelData& data) {
  const auto worn = [&](ACTEquipmentType kind) { return std::max(data.GetEquipInfo(kind).equipID, 0); };
  const AvatarEquipInfo& cloth = data.GetEquipInfo(ACTEquipmentType::Cloth);
  ACTEquipController& parts = *actor.equipController;
  parts.equipCloth.PutOn(
      {.equipID = worn(ACTEquipmentType::Cloth), .particleID = cloth.particle, .flowID = cloth.flow});
  parts.equipWeapon.PutOn({.equipID = worn(ACTEquipmentType::Weapon)});
  parts.equipWing.PutOn({.equipID = worn(ACTEquipmentType::Wing)});
}
