#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <type_traits>
#include <vector>

#include "platform/data/ordered_map.h"

struct SkillActionData;
struct SkillData;

// How a modifier's value changes a number, a list or a map. A type that isn't for that kind of value leaves a
// number or a list as it is, and of a map nothing.
enum class AdjustType : int32_t {
  None = 0,
  Replace = 1,
  Add = 2,          // lists and maps item by item
  Multiply = 3,     // likewise
  AddToAll = 4,     // lists: their first item; maps: that under the key 1
  MultiplyAll = 5,  // likewise
  Append = 6,       // lists and maps
  RemoveKeys = 7,   // maps
  Unite = 8,        // maps, as `Append`
  SetToZero = 9,    // numbers, if the modifier's is above 0
};

// A list or a map after all modifiers: that of the record itself, which lives on as long as it is read here,
// or a new one.
template <class T> class Merged {
 public:
  template <class Row> Merged(const std::shared_ptr<Row>& row, const T& value) : value(row, &value) {}
  explicit Merged(T made) : value(std::make_shared<const T>(std::move(made))) {}

  const T& operator*() const { return *value; }
  const T* operator->() const { return value.get(); }
  auto begin() const { return value->begin(); }
  auto end() const { return value->end(); }

 private:
  std::shared_ptr<const T> value;
};

// A row of the tables, and those that modify it.
template <class Row> struct ModifiedRow {
  // A modifier that is there already isn't added, also if the tables have been read anew. The order counts,
  // and before that the priority if `heedsPriority` is on.
  void AddModifier(std::shared_ptr<Row> modifier) {
    const auto isSame = [&](const auto& other) { return other->GetId() == modifier->GetId(); };
    if (std::ranges::any_of(modifiers, isSame)) return;
    const auto isLower = [&](const auto& other) { return other->adjustPriority < modifier->adjustPriority; };
    const auto place = heedsPriority ? std::ranges::find_if(modifiers, isLower) : modifiers.end();
    modifiers.insert(place, std::move(modifier));
  }

  std::shared_ptr<Row> row;
  std::vector<std::shared_ptr<Row>> modifiers;
  bool heedsPriority = false;
};

// Rows of the tables of skills and of their actions can modify others. Buffs give creatures such rows.
class AdjustTools {
 public:
  static constexpr int32_t CLEAR_FLAG = -99;  // makes a number 0, whatever the type

  // Adds those of the rows that modify this skill, or this action. A row that can't be read is logged.
  static void AdjustSkill(ModifiedRow<SkillData>& skill, const std::vector<int32_t>& ids);
  static void AdjustSkillAction(ModifiedRow<SkillActionData>& action, const std::vector<int32_t>& ids);

  // Gives `source` as a modifier changes it, whose value is `adjusting` and whose `adjustType` is `type`.
  // Values are numbers, lists of them, and maps of either.
  static int32_t Adjust(int32_t source, int32_t adjusting, int32_t type);
  static float Adjust(float source, float adjusting, int32_t type);
  template <class Item>
  static Merged<std::vector<Item>> Adjust(const Merged<std::vector<Item>>& source,
                                          const Merged<std::vector<Item>>& adjusting, int32_t type);
  // Raises for `AddToAll` and `MultiplyAll` if the modifier has no key 1.
  template <class Value>
  static Merged<platform::OrderedMap<int32_t, Value>> Adjust(
      const Merged<platform::OrderedMap<int32_t, Value>>& source,
      const Merged<platform::OrderedMap<int32_t, Value>>& adjusting, int32_t type);
};

// The value of a member of a row as all modifiers have made it: a number, or a `Merged` list or map.
//   for (const int32_t buff : Effective<&SkillData::delBuffsOnBreak>(run))
template <auto Member, class Row> auto Effective(const ModifiedRow<Row>& of) {
  const auto get = [](const std::shared_ptr<Row>& row) {
    const auto& value = (*row).*Member;
    using Value = std::remove_cvref_t<decltype(value)>;
    if constexpr (std::is_arithmetic_v<Value>) {
      return value;
    } else {
      return Merged<Value>(row, value);
    }
  };
  auto value = get(of.row);
  for (const auto& modifier : of.modifiers)
    value = AdjustTools::Adjust(value, get(modifier), modifier->adjustType);
  return value;
}

// Events are not merged: the last modifier that has any gives them all.
template <class Row> auto& EffectiveEvents(const ModifiedRow<Row>& of) {
  const auto last = std::ranges::find_if(of.modifiers.rbegin(), of.modifiers.rend(),
                                         [](const auto& modifier) { return !modifier->skillEvents.empty(); });
  return (last == of.modifiers.rend() ? of.row : *last)->skillEvents;
}
