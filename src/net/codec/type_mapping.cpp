/*
 * Maps type names to shared codecs through one table that is searched in both directions:
 * GetVObject goes from a type name to its codec, and ClassName from a codec back to its class
 * name.
 */
#include "net/codec/type_mapping.h"

#include <algorithm>
#include <span>

#include "foundation/log/logger_helper.h"
#include "net/codec/value_codecs.h"

namespace {
struct WireType {
  std::string_view typeName;
  std::string_view className;
  const VObject& codec;
};

std::span<const WireType> WireTypes() {
  // Built at the first call and kept, so iterators from separate calls of WireTypes belong to the
  // same array and can be compared.
  static const WireType types[] = {
      {"STRING", "VString", VString::Instance()}, {"INT8", "VInt8", VInt8::Instance()},
      {"UINT8", "VUInt8", VUInt8::Instance()},    {"INT16", "VInt16", VInt16::Instance()},
      {"UINT16", "VUInt16", VUInt16::Instance()}, {"INT32", "VInt32", VInt32::Instance()},
      {"UINT32", "VUInt32", VUInt32::Instance()}, {"INT64", "VInt64", VInt64::Instance()},
      {"UINT64", "VUInt64", VUInt64::Instance()}, {"INT64_UD", "VInt64_UD", VInt64_UD::Instance()},
      {"FLOAT", "VFloat", VFloat::Instance()},    {"FLOAT64", "VDouble", VDouble::Instance()},
      {"BOOL", "VBoolean", VBoolean::Instance()}, {"BLOB", "VBLOB", VBLOB::Instance()},
      {"PB_BLOB", "VBLOB", VBLOB::Instance()},    {"LUA_TABLE", "VLuaTable", VLuaTable::Instance()},
  };
  return types;
}
}  // namespace

const VObject& TypeMapping::GetVObject(std::string_view typeName) {
  const auto type = std::ranges::find(WireTypes(), typeName, &WireType::typeName);
  // The match is exact, so "int8" does not find "INT8". An unknown name gets the VEmpty codec
  // after a warning.
  if (type != WireTypes().end()) return type->codec;
  LoggerHelper::Warning("Can not find type: {0}.", typeName);
  return VEmpty::Instance();
}

std::string_view VObject::ClassName() const {
  // Compares addresses, so a codec is found only if it is the very instance in the table.
  const auto type = std::ranges::find(WireTypes(), this, [](const WireType& row) { return &row.codec; });
  return type == WireTypes().end() ? "VEmpty" : type->className;
}
