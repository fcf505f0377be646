#pragma once

#include <string>
#include <string_view>

namespace foundation {
// For a message that quotes a text from outside: line ends become blanks, and a long one loses its middle.
std::string OneLine(std::string_view message);
}  // namespace foundation
