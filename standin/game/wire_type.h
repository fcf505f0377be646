#pragma once

#include <string_view>

#include "platform/data/value.h"
#include "standin/game/bytes.h"

namespace standin {
// A type of the entity definitions, and how its values travel.
struct WireType {
  enum class Kind { Signed, Unsigned, Real, Bool, Text, Blob, Table };

  // Raises for a name that stands for no type.
  static const WireType& Get(std::string_view name);

  // Integers arrive as `int64_t` or `uint64_t`, tables as a `LuaTable`.
  platform::Value Read(ByteReader& in) const;
  // Takes what a script holds, and converts nothing: raises for another kind, a fraction, or out of range.
  void Write(const platform::Value& value, ByteWriter& out) const;

  std::string_view name;
  Kind kind;
  size_t width = 0;
  ByteOrder fromClient = ByteOrder::HighFirst;
  ByteOrder toClient = ByteOrder::HighFirst;
};
}  // namespace standin
