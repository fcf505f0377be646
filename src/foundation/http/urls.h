#pragma once

#include <string>
#include <string_view>

namespace foundation {
// The URL of a file: "file://" before its path, in the editor "file:///". On Android, what lies in the
// package folder is a URL already, and stays as it is.
std::string LocalUrl(std::string_view path);

// A URL that no cache has seen. In `format`, {0} is `url` without white space around it, {1} and {2} are
// numbers from 0 to 99, and {3} is eight hexadecimal digits. Any thread may ask.
std::string UniqueUrl(std::string_view format, std::string_view url);
}  // namespace foundation
