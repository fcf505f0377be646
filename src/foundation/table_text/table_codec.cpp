/*
 * Writes a `LuaTable` as text and reads it back. Writing recurses over the entries and raises for
 * what the form cannot carry. Reading hands a callback to the scanner, which deals with braces,
 * commas and faults while the callback adds entries to the table. The single-step functions at the
 * end build a scanner at the caller's index, take one piece and hand the new position back.
 */
#include "foundation/table_text/table_codec.h"

#include "foundation/log/logger_helper.h"
#include "foundation/table_text/table_scanner.h"
#include "foundation/text/format.h"
#include "foundation/text/text_utils.h"

namespace CommonUtils {
namespace {
using foundation::TableScanner;
using platform::Error;
using platform::LuaTable;
using platform::Value;

// The largest count that fits the three digits in front of a string.
constexpr size_t MaxStringBytes = 999;

// Nothing is escaped in a bare text, so one that a reader would take for something else cannot be written.
std::string_view Bare(std::string_view text, std::string_view ends) {
  // The ending signs differ by place: "a=b" may stand as a value, which ends at a comma or brace,
  // but not as a key, which ends at the equals sign.
  const bool isBare = !text.empty() && text[0] != TableScanner::StringMark && text[0] != '{' &&
                      text.find_first_of(ends) == text.npos;
  if (!isBare) throw Error("\"{}\" cannot stand bare in a table text", text);
  return text;
}

void WriteTable(const LuaTable& table, int depth, std::string& text) {
  foundation::CheckTableDepth(depth);
  text += '{';
  for (const auto& [key, value] : table) {
    if (value.IsNone()) throw Error("the table's entry \"{}\" has no value", key);
    if (value.GetIf<platform::LuaReference>())
      throw Error("the table's entry \"{}\" is a {}, which has no text", key, value.Describe());
    // A string key may hold any sign, since its length is counted. A bare key has only its ending
    // sign to mark where it stops.
    text += table.IsKeyString(key) ? EncodeString(key) : Bare(key, "=}");
    text += '=';
    if (const auto* nested = dynamic_cast<const LuaTable*>(value.GetObject())) {
      WriteTable(*nested, depth + 1, text);
    } else if (const auto* string = value.GetIf<std::string>()) {
      text += EncodeString(*string);
    } else {
      text += Bare(foundation::ToText(value), ",}");
    }
    text += ',';
  }
  // Only after an entry is the last character a comma. In an empty table this would remove the
  // brace.
  if (table.Count() > 0) text.pop_back();
  text += '}';
}

std::shared_ptr<LuaTable> DecodeLuaTable(TableScanner& scanner);

// No value if it could not be read.
Value DecodeLuaValue(TableScanner& scanner) {
  if (scanner.Peek() == '{') return DecodeLuaTable(scanner);
  if (scanner.Peek() == TableScanner::StringMark) return scanner.ReadString();
  const std::optional<std::string_view> bare = scanner.ReadBare();
  return bare ? Value(*bare) : Value();
}

std::shared_ptr<LuaTable> DecodeLuaTable(TableScanner& scanner) {
  const auto table = std::make_shared<LuaTable>();
  const bool isRead = scanner.ReadTable([&] {
    const TableScanner::Key key = scanner.BeginEntry();
    Value value = DecodeLuaValue(scanner);
    // An entry whose value could not be read is left out, and the callback still answers true so
    // that the entries behind it are read.
    if (!value.IsNone()) table->Add(key.text, key.isString, std::move(value));
    return true;
  });
  return isRead ? table : nullptr;
}

// The trimmed text serves only the tests for braces and for an empty table. The scanner reads the
// input as it was given.
std::shared_ptr<LuaTable> Parse(TableScanner scanner, std::string_view trimmed) {
  if (!TableScanner::IsBraced(trimmed)) return nullptr;
  return trimmed == "{}" ? std::make_shared<LuaTable>() : DecodeLuaTable(scanner);
}

// The index is written back in any case, but a refused key leaves it unchanged, because the
// scanner takes nothing for an empty key. The key is copied out, as the scanner's result is a
// view.
bool DecodeKey(TableScanner scanner, size_t& index, std::string& key, bool& isString) {
  TableScanner::Key read;
  const bool isRead = scanner.DecodeKey(read);
  index = scanner.Position();
  key = read.text;
  isString = read.isString;
  return isRead;
}
}  // namespace

std::string PackLuaTable(const LuaTable& luaTable) {
  std::string text;
  WriteTable(luaTable, 1, text);
  return text;
}

std::string PackLuaTable(const std::shared_ptr<LuaTable>& luaTable) {
  return luaTable ? PackLuaTable(*luaTable) : "{}";
}

std::string EncodeString(std::string_view value) {
  if (value.size() > MaxStringBytes) {
    LoggerHelper::Warning("PackLuaTable EncodeString overflow: {0}", value);
    throw Error("a text of {} bytes is too long for a table, which takes {}", value.size(), MaxStringBytes);
  }
  // The count is of bytes, not characters, and is padded with zeros to a fixed width: "hello"
  // gives s005hello. The reader can therefore find the end without any escaping.
  return fmt::format("{}{:0{}}{}", TableScanner::StringMark, value.size(), TableScanner::CountDigits, value);
}

std::shared_ptr<LuaTable> ParseLuaTable(std::string_view inputString) {
  return Parse(TableScanner(inputString), foundation::Trim(inputString));
}

std::shared_ptr<LuaTable> ParseLuaTable(std::span<const std::byte> inputString) {
  return Parse(TableScanner(inputString), foundation::AsText(inputString));
}

bool DecodeKey(std::string_view inputString, size_t& index, std::string& key, bool& isString) {
  return DecodeKey(TableScanner(inputString, index), index, key, isString);
}

bool DecodeKey(std::span<const std::byte> inputString, size_t& index, std::string& key, bool& isString) {
  return DecodeKey(TableScanner(inputString, index), index, key, isString);
}

bool WaitChar(std::string_view inputString, char c, size_t& index) {
  TableScanner scanner(inputString, index);
  const bool isThere = scanner.WaitChar(c);
  index = scanner.Position();
  return isThere;
}

bool WaitChar(std::span<const std::byte> inputString, char c, size_t& index) {
  return WaitChar(foundation::AsText(inputString), c, index);
}
}  // namespace CommonUtils
