#include "support/comparison.h"
#include "ui/list_world.h"
#include "ui/lists/lua_ui_pageable_list.h"

namespace {
// Turns pages of eight rows to and fro in the midst of the data, and has them refresh in view.
template <int32_t Length> void TurnPages(benchmark::State& state) {
  constexpr int32_t Rows = 8, Middle = Length / Rows / 2;
  const bench::ListWorld world;
  auto& list = world.AddList<LuaUIPageableList>();
  list.SetDirection(LuaUIListDirection::LeftToRight, 1, Rows);
  list.SetData(Middle, Length, 0);
  const float width = platform::UiRect::Of(*world.window).GetRect().width;
  for (auto _ : state) {
    const int32_t page = list.GetCurrentPage() == Middle ? Middle + 1 : Middle;
    list.SetCurrentPage(page);
    platform::UiRect::Of(*world.content).SetAnchoredPosition({-page * width, 0});
    world.Step();
  }
}

const bench::Row PageTurn({.name = "page_turn",
                           .measured = TurnPages<100'000>,
                           .atMost = 1.5,
                           .baseline = TurnPages<100>,
                           .baselineText = "the same over 100 entries of data"});
}  // namespace
