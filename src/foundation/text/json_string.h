#pragma once

#include <string>
#include <string_view>

namespace foundation {
// A text as the servers get it in JSON: in quotation marks, and all in printable ASCII. What has no escape of
// two characters becomes UTF-16 units like "\u4E2D"; a byte that is no UTF-8 becomes "\uFFFD".
std::string JsonString(std::string_view text);
}  // namespace foundation
