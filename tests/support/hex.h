#pragma once

#include <string>
#include <string_view>

namespace test {
// Bytes as tests write them: "0A 02 61 62".
std::string FromHex(std::string_view text);
std::string ToHex(std::string_view bytes);
}  // namespace test
