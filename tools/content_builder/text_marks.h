#pragma once

#include <string>
#include <string_view>

#include "tools/content_builder/text_table.h"

namespace builder {
// Puts the text of each mark "@{658}" in its place; "@@{" gives a plain "@{". The texts are escaped as a file
// with that `extension` needs, and are not searched again. Raises for a damaged mark and an unknown id.
std::string FillMarks(std::string_view source, const TextTable& texts, std::string_view extension = {});
}  // namespace builder
