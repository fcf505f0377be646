#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "foundation/text/nullable_text.h"
#include "proto/codec/any_record.h"
#include "proto/codec/data_serializer.h"

namespace platform {
class LuaState;
class LuaTable;
class LuaTableRef;
}  // namespace platform

// What the handlers of server calls need for their arguments.
class GameProtoUtils {
 public:
  // Exactly "{}" is no message: it gives none and an error line. No bytes give one with its defaults. Raises
  // a `proto::Error` for bad bytes.
  template <class T> static std::optional<T> ParseProto(std::string_view bytes) {
    std::optional<T> message;
    if (!RefuseNullProto(bytes)) DataSerializer::ReadInto(bytes, message.emplace());
    return message;
  }
  static proto::AnyRecord ParseProto(std::string_view bytes, const std::type_info& type);
  // The caller's bytes are read in place, so there is nothing to release.
  static void CloseStream() {}

  // A byte that is no UTF-8 becomes the replacement character.
  static std::string ParseByteArrToString(std::string_view bytes);
  // Raises for an absent text.
  static std::string ParseStringToByteArr(const foundation::NullableText& text);

  // A table that the scripts' "CSCALL_CREATE_TABLE" makes, with every key as a text and the inner tables
  // converted too. Without that function an empty value gives no table, and any other raises; so does one
  // that is nested more than 100 deep.
  static platform::LuaTableRef ProtoTableToLuaTable(platform::LuaState& lua, const platform::LuaTable& value);

 private:
  static bool RefuseNullProto(std::string_view bytes);
};
