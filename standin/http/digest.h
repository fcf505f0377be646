#pragma once

#include <string>
#include <string_view>

namespace standin {
// As 32 lower-case hexadecimal digits.
std::string Md5(std::string_view text);
}  // namespace standin
