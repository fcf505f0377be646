#pragma once

#include <string>
#include <string_view>

// Where a file lies that comes with the program: in the package or, for developers, in the folder of copies,
// or in that `subfolder` of them. Raises for what is no plain file name.
std::string ShippedUrl(std::string_view fileName, std::string_view subfolder = "");
