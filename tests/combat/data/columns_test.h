#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "combat/data/skill_event_data.h"
#include "config/codec/schema.h"
#include "support/tables.h"

namespace combat {
template <class T> constexpr bool IsMap = requires { typename T::mapped_type; };

// The cell in which only that number stands, and what is read from it.
template <class T> std::string CellOf(int32_t number) {
  return fmt::format(IsMap<T> ? "{0}:{0}" : "{0}", std::is_same_v<T, bool> ? 1 : number);
}
template <class T> T ValueOf(int32_t number) {
  if constexpr (std::is_same_v<T, bool>) {
    return true;
  } else if constexpr (IsMap<T>) {
    return {{number, ValueOf<typename T::mapped_type>(number)}};
  } else if constexpr (requires { typename T::value_type; }) {
    return {ValueOf<typename T::value_type>(number)};
  } else {
    return static_cast<T>(number);
  }
}

// Expects that a record has each of these members from its own column. The members stand in the order of the
// table's columns, without the columns that are `left`.
template <class Record, auto... Members>
void ExpectColumns(std::string_view table, std::initializer_list<std::string_view> left) {
  std::vector<config::Column> columns;
  for (const config::Column& column : config::GetTable(table).columns) {
    if (std::ranges::find(left, column.name) == left.end()) columns.push_back(column);
  }
  ASSERT_EQ(columns.size(), sizeof...(Members));

  const auto forEach = [&](const auto& visit) {
    auto column = columns.begin();
    (visit.template operator()<Members>(*column++), ...);
  };
  std::string cells;
  forEach([&]<auto Member>(const config::Column& column) {
    using Value = std::remove_cvref_t<decltype(std::declval<Record>().*Member)>;
    cells += fmt::format("<{0}_s>{1}</{0}_s>", column.name, CellOf<Value>(column.number));
  });
  test::AddRows(table, {cells});
  const Record record(columns.front().number);
  forEach([&]<auto Member>(const config::Column& column) {
    using Value = std::remove_cvref_t<decltype(record.*Member)>;
    EXPECT_TRUE(record.*Member == ValueOf<Value>(column.number)) << column.name;
  });
}

// Expects a record to have the events of that column, and then those of the column for sounds.
template <class Record> void ExpectEvents(std::string_view table, std::string_view column) {
  test::AddRows(table, {fmt::format("<id>77</id><sound_events_s>3,1,0</sound_events_s>"
                                    "<{0}_s>1,1,0;2,1,0</{0}_s>",
                                    column)});
  std::vector<int32_t> events;
  for (const SkillEventData& event : Record(77).skillEvents) events.push_back(event.mainID);
  EXPECT_EQ(events, (std::vector{1, 2, 3}));
}
}  // namespace combat
