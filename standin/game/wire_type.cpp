#include "standin/game/wire_type.h"

#include <algorithm>
#include <bit>
#include <optional>

#include "standin/game/table_text.h"

namespace standin {
namespace {
using platform::Error, platform::Value;
using enum ByteOrder;
using enum WireType::Kind;

constexpr WireType Types[] = {
    {"STRING", Text},
    {"INT8", Signed, 1},
    {"UINT8", Unsigned, 1},
    {"INT16", Signed, 2},
    {"UINT16", Unsigned, 2},
    {"INT32", Signed, 4},
    {"UINT32", Unsigned, 4},
    {"INT64", Signed, 8, HighFirst, LowFirst},
    {"INT64_UD", Signed, 8, HighFirst, LowFirst},
    {"UINT64", Unsigned, 8, LowFirst, LowFirst},
    {"FLOAT", Real, 4, LowFirst, LowFirst},
    {"FLOAT64", Real, 8, LowFirst, LowFirst},
    {"BOOL", Bool, 1},
    {"BLOB", Blob},
    {"PB_BLOB", Blob},
    {"LUA_TABLE", Table},
};

size_t UnusedBits(size_t width) { return 8 * (sizeof(uint64_t) - width); }

int64_t ExtendSign(uint64_t bits, size_t width) {
  return static_cast<int64_t>(bits << UnusedBits(width)) >> UnusedBits(width);
}

// The value as an integer; nothing unless it is whole and fits the width.
template <class Wide> std::optional<uint64_t> ToInteger(const Value& value, size_t width) {
  const std::optional<Wide> number = value.To<Wide>();
  if (!number || Value(*number).As<double>() != value.As<double>()) return std::nullopt;
  const auto bits = static_cast<uint64_t>(*number);
  const bool fits = std::signed_integral<Wide> ? ExtendSign(bits, width) == static_cast<int64_t>(bits)
                                               : bits <= UINT64_MAX >> UnusedBits(width);
  return fits ? std::optional(bits) : std::nullopt;
}

std::optional<uint64_t> ToReal(const Value& value, size_t width) {
  if (width == sizeof(double)) {
    const std::optional<double> number = value.To<double>();
    return number ? std::optional(std::bit_cast<uint64_t>(*number)) : std::nullopt;
  }
  const std::optional<float> number = value.To<float>();
  return number ? std::optional<uint64_t>(std::bit_cast<uint32_t>(*number)) : std::nullopt;
}

// The value's bits; nothing for a value of another kind, or one that doesn't fit.
std::optional<uint64_t> ToBits(const Value& value, const WireType& type) {
  switch (type.kind) {
    case Signed: return ToInteger<int64_t>(value, type.width);
    case Unsigned: return ToInteger<uint64_t>(value, type.width);
    case Real: return ToReal(value, type.width);
    default: {
      const bool* flag = value.GetIf<bool>();
      return flag ? std::optional<uint64_t>(*flag) : std::nullopt;
    }
  }
}

Value FromBits(uint64_t bits, const WireType& type) {
  switch (type.kind) {
    case Signed: return ExtendSign(bits, type.width);
    case Unsigned: return bits;
    case Real:
      return type.width == sizeof(double) ? Value(std::bit_cast<double>(bits))
                                          : Value(std::bit_cast<float>(static_cast<uint32_t>(bits)));
    default:
      if (bits > 1) throw ProtocolError("a BOOL is 0 or 1, not {}", bits);
      return bits == 1;
  }
}
}  // namespace

const WireType& WireType::Get(std::string_view name) {
  const auto* type = std::ranges::find(Types, name, &WireType::name);
  if (type == std::end(Types)) throw Error("there is no type \"{}\"", name);
  return *type;
}

Value WireType::Read(ByteReader& in) const {
  switch (kind) {
    case Text: return in.Counted();
    case Blob: return platform::ToBytes(in.Counted());
    case Table: return ParseTable(in.Counted());
    default: return FromBits(in.Number(width, fromClient), *this);
  }
}

void WireType::Write(const Value& value, ByteWriter& out) const {
  if (width > 0) {
    if (const auto bits = ToBits(value, *this)) return void(out.Number(*bits, width, toClient));
  } else if (kind == Table) {
    if (const auto* table = value.GetIf<platform::LuaReference>())
      return void(out.Counted(PackTable(*table)));
  } else if (const auto* text = value.GetIf<std::string>()) {
    return void(out.Counted(*text));
  }
  throw Error("{} is no {}", value.Describe(), name);
}
}  // namespace standin
