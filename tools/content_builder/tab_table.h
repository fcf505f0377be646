#pragma once

#include <functional>
#include <span>
#include <string_view>

namespace builder {
using Cells = std::span<const std::string_view>;

// Walks a table of lines and tabs that begins with `heading`. Each row has as many cells as that, and nothing
// in them is quoted or escaped. Errors, those of `take` too, get the line's number.
void ForEachRow(std::string_view table, std::string_view heading, const std::function<void(Cells)>& take);
}  // namespace builder
