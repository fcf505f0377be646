#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "proto/actdata/serializable_data.h"

namespace proto {
constexpr std::string_view ActionDataFolder = "data/pbufs/";

// Calls `visit` with the name of each file and the map of the container that it fills, in the order of
// reading. A file is that map, bare.
void ForEachActionFile(auto&& visit) {
  visit("ACTDataActor.pbuf", &ACTSerializableData::ActorsDict);
  visit("ACTDataSkill.pbuf", &ACTSerializableData::SkillsDict);
  visit("ACTDataVisualFX.pbuf", &ACTSerializableData::VisualFXsDict);
  visit("ACTDataEquipment.pbuf", &ACTSerializableData::EquipmentDict);
}

// Gives the bytes of the file with that name, or none where it is missing. It may raise.
using ActionFileSource = std::function<std::optional<std::string>(std::string_view name)>;

// Stops at a file that is missing or bad, with one error line: its map and all later ones stay empty. Any
// thread may call it.
ACTSerializableData ReadActionData(const ActionFileSource& source);
}  // namespace proto
