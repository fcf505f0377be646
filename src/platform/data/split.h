#pragma once

#include <string_view>
#include <vector>

namespace platform {
// The pieces lie in the given text. Empty ones count: there is always one more than there are separators.
std::vector<std::string_view> Split(std::string_view text, char separator);
}  // namespace platform
