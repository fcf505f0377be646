#pragma once

#include "platform/data/value.h"

namespace foundation {
// What a script gives, as it goes into a `LuaTable`: a script's table becomes one, too, and a whole number an
// integer. In a table the whole-number keys come first, rising, then the text keys in the order of their
// bytes; a boolean is 1 or 0. Raises for a function, an object, any other key, and for a table that holds
// itself.
platform::Value FromScript(const platform::Value& value);
}  // namespace foundation
