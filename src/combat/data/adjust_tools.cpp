/*
 * Decides which modifiers apply to a skill or an action, and works out what a modifier makes of a
 * single value. The first two methods attach matching rows to a `ModifiedRow`. The `Adjust`
 * overloads take a source, an adjusting value and a type of adjustment, and return the result for
 * numbers, lists and maps without changing either input. In all of them an adjusting value of zero
 * or an empty one leaves the source as it is, whatever the type.
 */
#include "combat/data/adjust_tools.h"

#include "combat/action/skill_action_data.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_data.h"
#include "foundation/log/logger_helper.h"
#include "platform/core/engine_log.h"
#include "platform/core/error.h"
#include "platform/data/contains.h"
#include "platform/math/scalar.h"

using namespace platform;

// ---- Which rows ----

void AdjustTools::AdjustSkill(ModifiedRow<SkillData>& skill, const std::vector<int32_t>& ids) {
  for (const int32_t id : ids) {
    RunLogged([id] { return fmt::format("the skill {} as a modifier", id); },
              [&] {
                const auto modifier = CombatLogicObjectPool::GetSkillData(id);
                // A modifier may name whole groups or single skills. Either match is enough, and
                // one that matches both ways is still added once.
                if (Contains(modifier->adjustSPGroup, skill.row->group) ||
                    Contains(modifier->adjustSpell, skill.row->skillID))
                  skill.AddModifier(modifier);
              });
  }
}

void AdjustTools::AdjustSkillAction(ModifiedRow<SkillActionData>& action, const std::vector<int32_t>& ids) {
  for (const int32_t id : ids) {
    const auto modifier = CombatLogicObjectPool::GetSkillActionData(id);
    // Ids without an action are skipped, so the list may hold ids that mean nothing here.
    if (modifier && modifier->adjustActionSet.contains(action.row->actionID)) action.AddModifier(modifier);
  }
}

// ---- What becomes of a value ----

namespace {
template <class T> using ListOf = std::vector<T>;
template <class T> using MapOf = OrderedMap<int32_t, T>;

enum class Sum { Plus, Times };

int32_t Combine(int32_t value, int32_t by, Sum sum) {
  // Worked out in double, because 100000 * 100000 would overflow an int32_t before `ToInt` sees
  // it.
  const double exact = value;
  return ToInt(sum == Sum::Plus ? exact + by : exact * by);
}
float Combine(float value, float by, Sum sum) { return sum == Sum::Plus ? value + by : value * by; }
// Combines lists item by item, as far as both go.
template <class Item> ListOf<Item> Combine(ListOf<Item> list, const ListOf<Item>& by, Sum sum) {
  // Items beyond the shorter list stay as they were: 1, 2, 3 plus 10, 20 gives 11, 22, 3. Lists
  // inside maps are combined by this too.
  for (size_t i = 0; i < std::min(list.size(), by.size()); ++i) list[i] = Combine(list[i], by[i], sum);
  return list;
}

template <class Number> Number AdjustNumber(Number source, Number adjusting, int32_t type) {
  // Zero means that nothing is to be adjusted, even for `Replace` and `Multiply`. Written this
  // way, the test also turns away a NaN.
  if (!(adjusting < 0 || adjusting > 0)) return source;
  // As a plain 0 has no effect, this flag is the way to force a value to 0. It is tested before
  // the type and so works with each of them.
  if (adjusting == AdjustTools::CLEAR_FLAG) return 0;
  switch (AdjustType{type}) {
    case AdjustType::Replace: return adjusting;
    case AdjustType::Add: return Combine(source, adjusting, Sum::Plus);
    case AdjustType::Multiply: return Combine(source, adjusting, Sum::Times);
    // A negative value doesn't trigger this and leaves the source.
    case AdjustType::SetToZero: return adjusting > 0 ? 0 : source;
    default: return source;
  }
}

// `findOther` gives what a value is combined with, or null.
template <class Value, class Find>
MapOf<Value> CombineAll(const MapOf<Value>& map, Sum sum, const Find& findOther) {
  MapOf<Value> combined;
  // The keys of `map` decide what comes out: 1:10, 2:20 plus 2:5, 3:7 gives 1:10, 2:25, and key 3
  // is dropped.
  for (const auto& [key, value] : map) {
    const Value* const other = findOther(key);
    combined.Set(key, other ? Combine(value, *other, sum) : value);
  }
  return combined;
}

template <class Value> MapOf<Value> Unite(MapOf<Value> map, const MapOf<Value>& others) {
  // On a shared key the later value wins: 1:10 united with 1:5, 2:7 gives 1:5, 2:7.
  for (const auto& [key, value] : others) map.Set(key, value);
  return map;
}

template <class Value> MapOf<Value> Without(const MapOf<Value>& map, const MapOf<Value>& others) {
  MapOf<Value> left;
  for (const auto& [key, value] : map) {
    // The keys alone matter here, and the values of `others` are ignored.
    if (!others.Contains(key)) left.Set(key, value);
  }
  return left;
}

// Maps of other values log nothing. For maps of int32_t the plain function below is preferred over
// this template.
template <class Value> void LogRepeated(const MapOf<Value>&, const MapOf<Value>&) {}
void LogRepeated(const MapOf<int32_t>& map, const MapOf<int32_t>& others) {
  for (const auto& [key, value] : others) {
    if (const int32_t* const old = map.Find(key))
      LoggerHelper::Info("GetFireCosts调整技能key重复。key = {0}, src = {1}, new = {2}.", key, *old, value);
  }
}
}  // namespace

int32_t AdjustTools::Adjust(int32_t source, int32_t adjusting, int32_t type) {
  return AdjustNumber(source, adjusting, type);
}
float AdjustTools::Adjust(float source, float adjusting, int32_t type) {
  return AdjustNumber(source, adjusting, type);
}

template <class Item>
Merged<ListOf<Item>> AdjustTools::Adjust(const Merged<ListOf<Item>>& source,
                                         const Merged<ListOf<Item>>& adjusting, int32_t type) {
  using Made = Merged<ListOf<Item>>;
  if (adjusting->empty()) return source;
  // Repeats the first adjusting item to the length of the source, so 1, 2, 3 with `AddToAll` and
  // 10, 99 gives 11, 12, 13. `front` is valid because empty lists have returned above.
  const auto first = [&] { return ListOf<Item>(source->size(), adjusting->front()); };
  switch (AdjustType{type}) {
    case AdjustType::Replace: return adjusting;
    case AdjustType::Add: return Made(Combine(*source, *adjusting, Sum::Plus));
    case AdjustType::Multiply: return Made(Combine(*source, *adjusting, Sum::Times));
    case AdjustType::AddToAll: return Made(Combine(*source, first(), Sum::Plus));
    case AdjustType::MultiplyAll: return Made(Combine(*source, first(), Sum::Times));
    // Works on a copy, since the source may not be changed: 1, 2 and 3 give 1, 2, 3.
    case AdjustType::Append: {
      ListOf<Item> longer = *source;
      longer.insert(longer.end(), adjusting.begin(), adjusting.end());
      return Made(std::move(longer));
    }
    default: return source;
  }
}

template <class Value>
Merged<MapOf<Value>> AdjustTools::Adjust(const Merged<MapOf<Value>>& source,
                                         const Merged<MapOf<Value>>& adjusting, int32_t type) {
  using Made = Merged<MapOf<Value>>;
  if (adjusting->IsEmpty()) return source;
  const auto same = [&](int32_t key) { return adjusting->Find(key); };
  // For changes to all values the amount stands under key 1, and other keys are ignored. It is
  // asked for once per entry of the source, so an empty source doesn't throw even if the key is
  // missing.
  const auto first = [&](int32_t) {
    const Value* const value = adjusting->Find(1);
    return value ? value : throw Error("a modifier of all values has no key 1");
  };
  switch (AdjustType{type}) {
    case AdjustType::Replace: return adjusting;
    case AdjustType::Add: return Made(CombineAll(*source, Sum::Plus, same));
    case AdjustType::Multiply: return Made(CombineAll(*source, Sum::Times, same));
    case AdjustType::AddToAll: return Made(CombineAll(*source, Sum::Plus, first));
    case AdjustType::MultiplyAll: return Made(CombineAll(*source, Sum::Times, first));
    // For maps this means the same as `Unite`, except that repeated keys are logged first, while
    // the old values are still at hand.
    case AdjustType::Append: LogRepeated(*source, *adjusting); [[fallthrough]];
    case AdjustType::Unite: return Made(Unite(*source, *adjusting));
    case AdjustType::RemoveKeys: return Made(Without(*source, *adjusting));
    // Unlike numbers and lists, which keep the source for a type they don't handle, a map comes
    // out empty.
    default: return Made({});
  }
}

// The templates are defined in this source file, so other files can link just those instantiated
// here. A new type of list or map needs its own line below.
#define ADJUST(...)                                                                                        \
  template Merged<__VA_ARGS__> AdjustTools::Adjust(const Merged<__VA_ARGS__>&, const Merged<__VA_ARGS__>&, \
                                                   int32_t)
ADJUST(ListOf<int32_t>);
ADJUST(ListOf<float>);
ADJUST(MapOf<int32_t>);
ADJUST(MapOf<float>);
ADJUST(MapOf<ListOf<int32_t>>);
ADJUST(MapOf<ListOf<float>>);
#undef ADJUST
