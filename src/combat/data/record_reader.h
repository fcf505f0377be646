#pragma once

#include <cstdint>
#include <exception>
#include <set>
#include <string_view>
#include <type_traits>
#include <vector>

#include "combat/data/combat_data_tools.h"
#include "platform/core/error.h"

// How records are read from the rows of their tables: as lists of members, each with its column. The type of
// a member decides how its cell is read.
//   constexpr combat::Reader<SkillData, GameData::spell> Readers[] = {
//       combat::Read<&SkillData::cd, &GameData::spell::__cd>,
namespace combat {
template <class Value>
requires std::is_arithmetic_v<Value> || std::is_enum_v<Value>
void ReadCell(int32_t cell, Value& value) { value = static_cast<Value>(cell); }
inline void ReadCell(int32_t cell, bool& value) { value = cell == 1; }

using Cell = CombatDataTools::Cell;
template <class T> using IntMap = CombatDataTools::IntMap<T>;

inline void ReadCell(const Cell& cell, std::vector<int32_t>& value) {
  value = CombatDataTools::ParseListInt(cell);
}
inline void ReadCell(const Cell& cell, std::vector<float>& value) {
  value = CombatDataTools::ParseListFloat(cell);
}
inline void ReadCell(const Cell& cell, std::set<int32_t>& value) {
  const std::vector<int32_t> items = CombatDataTools::ParseListInt(cell);
  value = {items.begin(), items.end()};
}
inline void ReadCell(const Cell& cell, IntMap<int32_t>& value) {
  value = CombatDataTools::ParseDictionaryIntInt(cell);
}
inline void ReadCell(const Cell& cell, IntMap<float>& value) {
  value = CombatDataTools::ParseDictionaryIntFloat(cell);
}
inline void ReadCell(const Cell& cell, IntMap<std::vector<int32_t>>& value) {
  value = CombatDataTools::ParseDictionaryIntListInt(cell);
}
inline void ReadCell(const Cell& cell, IntMap<std::vector<float>>& value) {
  value = CombatDataTools::ParseDictionaryIntListFloat(cell);
}
inline void ReadCell(const Cell& cell, std::vector<BufferEffectData>& value) {
  value = CombatDataTools::ParseBufferEffect(cell);
}
inline void ReadCell(const Cell& cell, std::vector<BufferTimeEffectData>& value) {
  value = CombatDataTools::ParseBufferTimeEffect(cell);
}
// Events may come from several cells.
inline void ReadCell(const Cell& cell, std::vector<SkillEventData>& value) {
  const std::vector<SkillEventData> events = CombatDataTools::ParseSkillEvents(cell);
  value.insert(value.end(), events.begin(), events.end());
}

template <class Record, class Row> using Reader = void (*)(Record&, const Row&);
template <auto Member, auto Column, class Record, class Row> void Read(Record& record, const Row& row) {
  ReadCell(row.*Column, record.*Member);
}

// A malformed cell raises, with the record's name and id.
template <class Readers, class Record, class Row>
void ReadRow(const Readers& readers, Record& record, const Row& row, std::string_view name, int32_t id) try {
  for (const auto read : readers) read(record, row);
} catch (const std::exception& error) {
  throw platform::Error("{} {}: {}", name, id, error.what());
}
}  // namespace combat
