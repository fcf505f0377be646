#pragma once

#include <cstdint>
#include <map>

#include "engine/core/constants/game_rows.h"
#include "platform/core/singleton.h"

namespace test {
// What `GameRows` finds, from the first use of this to the end of the world. It begins with the two rows that
// the game's tables always hold.
//   ConfigRows::Instance().colors[7] = {255, 0, 0, 255};
struct ConfigRows {
  static ConfigRows& Instance() { return platform::Singleton<ConfigRows>(); }

  ConfigRows() {
    engine::GameRows::FindChinese.Set<&Find<engine::ChineseRow, &ConfigRows::texts>>();
    engine::GameRows::FindFontStyle.Set<&Find<engine::FontStyleRow, &ConfigRows::styles>>();
    engine::GameRows::FindColor.Set<&Find<engine::ColorRow, &ConfigRows::colors>>();
  }

  std::map<int32_t, engine::ChineseRow> texts = {{-1, {"no text $(1,{0})"}}};
  std::map<int32_t, engine::FontStyleRow> styles = {{1, {nullptr, 0, 1}}};  // bold
  std::map<int32_t, engine::ColorRow> colors;

 private:
  template <class Row, auto Table> static const Row* Find(int32_t id) {
    const std::map<int32_t, Row>& rows = Instance().*Table;
    return rows.contains(id) ? &rows.at(id) : nullptr;
  }
};
}  // namespace test
