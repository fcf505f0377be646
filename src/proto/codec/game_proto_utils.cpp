#include "proto/codec/game_proto_utils.h"

#include <vector>

#include "foundation/log/logger_helper.h"
#include "platform/core/error.h"
#include "platform/data/lua_table.h"
#include "platform/data/utf8.h"
#include "platform/script/lua_state.h"
#include "platform/script/lua_table_ref.h"

using namespace platform;

namespace {
constexpr std::string_view NullProto = "{}";
constexpr std::string_view CreateTable = "CSCALL_CREATE_TABLE";
constexpr int MaxTableDepth = 100;

LuaTableRef ToScriptTable(LuaState& lua, const LuaTable& value, int depth) {
  if (depth > MaxTableDepth) throw Error("a table for the scripts holds itself, or is nested too deeply");
  const std::vector entries(value.begin(), value.end());  // the scripts may change it meanwhile
  const auto table = lua.Call<LuaTableRef>(CreateTable);
  if (!table && !entries.empty()) throw Error("{} gave no table", CreateTable);

  for (const auto& [key, entry] : entries) {
    if (const auto* inner = dynamic_cast<const LuaTable*>(entry.GetObject())) {
      table.Set(key, ToScriptTable(lua, *inner, depth + 1));
    } else if (!entry.IsNone()) {
      table.Set(key, entry);
    }
  }
  return table;
}
}  // namespace

proto::AnyRecord GameProtoUtils::ParseProto(std::string_view bytes, const std::type_info& type) {
  return RefuseNullProto(bytes) ? proto::AnyRecord() : DataSerializer::ReadAny(bytes, type);
}

bool GameProtoUtils::RefuseNullProto(std::string_view bytes) {
  if (bytes != NullProto) return false;
  LoggerHelper::Error("ParseProto Wrong! {0}", bytes);
  return true;
}

std::string GameProtoUtils::ParseByteArrToString(std::string_view bytes) { return platform::ToUtf8(bytes); }

std::string GameProtoUtils::ParseStringToByteArr(const foundation::NullableText& text) {
  if (!text.HasValue()) throw Error("there is no text to make bytes of");
  return std::string(text);
}

LuaTableRef GameProtoUtils::ProtoTableToLuaTable(LuaState& lua, const LuaTable& value) {
  return ToScriptTable(lua, value, 1);
}
