#pragma once

#include <string>
#include <string_view>

namespace builder {
// The file of the config table of that name, from its XML. Stricter than the client: it raises for whatever
// the decoder would only log, for a cell that is in no column, and for a tag inside a cell or a text behind
// one.
std::string ConfigTableFile(std::string_view name, const std::string& xml);
}  // namespace builder
