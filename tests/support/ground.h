#pragma once

#include <string>
#include <string_view>

namespace test {
// A walk grid or the safe areas of a scene, as the loose game file "1000.bm" or "1000.safe".
void PutGrid(const std::string& name, std::string_view bytes);
// Loads the grids of a scene as `LuaFacade.LoadBlockMap` does.
void LoadGrids(std::string_view scene);
// Writes and loads both grids from one drawing, as in `content/grids/`:
//   DrawGround("origin 0 0\n..#+");
void DrawGround(const std::string& drawing);
}  // namespace test
