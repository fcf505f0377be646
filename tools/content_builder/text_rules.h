#pragma once

#include <string_view>

#include "tools/content_builder/text_table.h"

namespace builder {
// `rules` has rows of kind, ids and value: what the client, its scripts and its peers count on in the texts.
// Raises for the first that is broken or damaged, and names it with its ids.
void CheckRules(std::string_view rules, const TextTable& texts);
}  // namespace builder
