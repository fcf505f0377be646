#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace standin {
// "a+b%20c" is "a b c".
std::string DecodeFormText(std::string_view text);
// The values of a body or query that has exactly these fields, in this order; else none.
std::vector<std::string> ReadForm(std::string_view form, std::initializer_list<std::string_view> names);
}  // namespace standin
