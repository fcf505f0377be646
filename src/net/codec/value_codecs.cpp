/*
 * Turns script values into wire bytes and back for texts, byte arrays, tables and unknown types,
 * and holds the conversion that the fixed-width codecs run on each argument. A value of the wrong
 * kind is refused before anything is pushed, so it leaves no half-written argument behind. A table
 * passes through its text form in both directions.
 */
#include "net/codec/value_codecs.h"

#include <memory>
#include <string>

#include "foundation/log/logger_helper.h"
#include "foundation/table_text/cs_lua_table_utils.h"
#include "foundation/table_text/table_codec.h"
#include "foundation/table_text/typed_packing.h"
#include "foundation/text/number_text.h"
#include "foundation/text/one_line.h"
#include "foundation/text/text_utils.h"

using net::MessageReader, net::MessageWriter;
using platform::Error, platform::Value;

namespace net {
namespace {
// In any letter case.
bool ParseFlag(std::string_view text) {
  std::string word(foundation::Trim(text));
  // Setting bit 0x20 turns an ASCII capital into its small letter and leaves a small one alone:
  // 'T', 0x54, becomes 0x74, 't'.
  for (char& letter : word) letter |= ' ';
  if (word != "true" && word != "false") throw Error("\"{}\" is no boolean", foundation::OneLine(text));
  return word == "true";
}

template <class T> T ParseArgument(std::string_view text) {
  if constexpr (std::same_as<T, bool>) {
    // Only the two words pass here: the text "1" raises, although the number 1 converts to true.
    return ParseFlag(text);
  } else {
    return foundation::ParseNumber<T>(text);
  }
}
}  // namespace

template <class T> T ConvertArgument(const Value& value) {
  if (value.IsNone()) return T();
  if (const auto* flag = value.GetIf<bool>()) return static_cast<T>(*flag);
  if (const auto* text = value.GetIf<std::string>()) return ParseArgument<T>(*text);
  if constexpr (std::same_as<T, bool>) {
    // Compared as a double, so that 0.5 counts as true; rounded to an integer first it would be 0.
    return value.As<double>() != 0;
  } else {
    return value.As<T>();
  }
}

// The template's body is in this file only, so a codec for a further type needs its line here, or
// the program does not link.
template bool ConvertArgument(const Value&);
template int8_t ConvertArgument(const Value&);
template uint8_t ConvertArgument(const Value&);
template int16_t ConvertArgument(const Value&);
template uint16_t ConvertArgument(const Value&);
template int32_t ConvertArgument(const Value&);
template uint32_t ConvertArgument(const Value&);
template int64_t ConvertArgument(const Value&);
template uint64_t ConvertArgument(const Value&);
template float ConvertArgument(const Value&);
template double ConvertArgument(const Value&);
}  // namespace net

void VString::Encode(const Value& value, MessageWriter& writer) const {
  const auto* text = value.GetIf<std::string>();
  if (!text) throw Error("{} is no text", value.Describe());
  writer.PushCounted(*text);
}

Value VBLOB::Decode(MessageReader& reader) const { return platform::ToBytes(reader.ReadCounted()); }

void VBLOB::Encode(const Value& value, MessageWriter& writer) const {
  if (const auto* text = value.GetIf<std::string>()) return writer.PushCounted(*text);
  const auto* bytes = value.GetIf<platform::Bytes>();
  if (!bytes) throw Error("{} is no byte array", value.Describe());
  writer.PushCounted(foundation::AsText(*bytes));
}

Value VLuaTable::Decode(MessageReader& reader) const {
  const auto text = foundation::AsBytes(reader.ReadCounted());
  auto table = CSLuaTableUtils::ParseLuaTable(text, reader.budget.IsSpent());
  // A text that does not parse counts against the reader's budget, and the parser is told for each
  // table whether that is spent.
  if (!table) reader.budget.Spend();
  return table;
}

void VLuaTable::Encode(const Value& value, MessageWriter& writer) const {
  std::shared_ptr<platform::LuaTable> table;
  // A table packed in part is refused as a whole, so the receiver never gets one with entries
  // silently left out.
  if (!CommonUtils::PackLuaTable(value, table)) throw Error("{} was packed only in part", value.Describe());
  writer.PushCounted(CommonUtils::PackLuaTable(table));
}

// Any value will do. No value would mean that the message lacks the attribute.
Value VEmpty::Decode(MessageReader&) const { return platform::Map(); }

void VEmpty::Encode(const Value&, MessageWriter&) const {
  LoggerHelper::Warning("Can not find VType: {0}.", "V_TYPE_ERR");
}
