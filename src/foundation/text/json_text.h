#pragma once

#include <string>

#include "platform/data/value.h"

namespace foundation {
// Flags, numbers, texts, lists and maps of these as JSON in one line; `ParseJson` gives the same values back.
// Raises for any other kind, and for a number that is not finite.
std::string JsonText(const platform::Value& value);
}  // namespace foundation
