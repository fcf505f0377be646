#pragma once

#include <string>
#include <string_view>

namespace builder {
// The file of the config table of that name, from its XML. Stricter than the client: it raises for whatever
// the decoder would only log, and for a cell that is in no column.
std::string ConfigTableFile(std::string_view name, const std::string& xml);
}  // namespace builder
