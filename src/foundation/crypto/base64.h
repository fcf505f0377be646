#pragma once

#include <string>
#include <string_view>

// The standard alphabet, with padding and in one line.
namespace foundation {
std::string ToBase64(std::string_view bytes);
// Raises for any other character, white space too, and for a missing or misplaced padding.
std::string FromBase64(std::string_view text);
}  // namespace foundation
