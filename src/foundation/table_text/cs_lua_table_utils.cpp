/*
 * Translates table text into Lua source in one pass: a scanner walks the input while the converter
 * appends to a constructor text and, for each 64-bit form, to a list of assignments. The finished
 * chunk is those assignments followed by a return of the constructor. Texts go in as quoted
 * literals, and bare words only after a check of their form. The wire text is kept beside the
 * chunk, because merging a table into a larger chunk may mean converting it again under other
 * variable numbers.
 */
#include "foundation/table_text/cs_lua_table_utils.h"

#include <fmt/format.h>

#include <ranges>

#include "foundation/table_text/lua_literal.h"
#include "foundation/table_text/table_scanner.h"
#include "foundation/text/text_utils.h"
#include "platform/data/parse_integer.h"

namespace {
using foundation::IsPlainLuaToken;
using foundation::LuaInteger;
using foundation::LuaLiteral;
using foundation::TableScanner;
using platform::LuaTable;
using platform::ParseInteger;

constexpr char WideMark = 'L';
// The key L5 is refused for its single digit, while the value L5 is accepted.
constexpr size_t MinWideKeyLength = 2;
constexpr size_t EmptyTableLength = 2;

enum class Role { Key, Value };

// What the variable of a 64-bit form is assigned. Nothing for what is no integer of 64 bits.
std::optional<std::string> WideSource(std::string_view digits, Role role) {
  // `LuaInteger` leaves a number within the exact range as a numeral, which passes the plain-token
  // check. A larger one comes back as an `int64.new` call, which fails it, and a key then falls
  // back to quoted digits.
  const auto sourceOf = [role](auto number) {
    std::string source = LuaInteger(number);
    // Each `int64` value is a key of its own, which no script could look up.
    return role == Role::Key && !IsPlainLuaToken(source) ? LuaLiteral(std::to_string(number)) : source;
  };
  if (const auto number = ParseInteger<int64_t>(digits)) return sourceOf(*number);
  // Signed goes first, so this succeeds only above 9223372036854775807, up to
  // 18446744073709551615.
  if (const auto number = ParseInteger<uint64_t>(digits)) return sourceOf(*number);
  return std::nullopt;
}

// Holds references, so the scanner and the chunk must outlive it. Nested tables append to the same
// constructor, and a false from any step ends the whole conversion, which may leave partial text
// in the chunk.
class Converter {
 public:
  Converter(TableScanner& scanner, CSLuaTableUtils::Chunk& chunk)
      : scanner(scanner), assignments(chunk.assignments), constructor(chunk.constructor) {}

  bool DecodeLuaTable() {
    constructor += '{';
    if (!scanner.ReadTable([this] { return DecodeEntry(); })) return false;
    // Drops the separator behind the last entry. Without entries the text ends in the brace, which
    // stays.
    if (constructor.ends_with(',')) constructor.pop_back();
    constructor += '}';
    return true;
  }

  // The string key s002hp becomes ['hp'] and the bare key 12 becomes [12]. A leading L is claimed
  // for wide keys, so a bare name that starts with it is refused unless a 64-bit number follows.
  bool DecodeKey() {
    const size_t start = scanner.Position();
    const auto [text, isString] = scanner.ReadKey();
    if (text.empty()) return scanner.RefuseKey(start);
    if (isString) return AppendKey(LuaLiteral(text));
    if (!text.starts_with(WideMark))
      return IsPlainLuaToken(text) ? AppendKey(text) : scanner.RefuseKey(start);

    const std::string_view digits = text.substr(1);
    const auto variable = digits.size() < MinWideKeyLength ? std::nullopt : Hoist(digits, Role::Key);
    return variable ? AppendKey(*variable) : scanner.RefuseKey(start + 1);
  }

 private:
  bool DecodeEntry() {
    if (!DecodeKey()) return false;
    scanner.WaitChar('=');
    constructor += '=';
    if (!DecodeLuaValue()) return false;
    constructor += ',';
    return true;
  }

  bool DecodeLuaValue() {
    const size_t start = scanner.Position();
    const char first = scanner.Peek();
    if (first == '{') return DecodeLuaTable();
    if (first == TableScanner::StringMark) return Append(LuaLiteral(scanner.ReadString()));
    // Must come before the bare path: L4294967296 has the shape of a name, so there it would pass
    // as the read of a global.
    if (first == WideMark) {
      const auto variable = Hoist(scanner.ReadWord().substr(1), Role::Value);
      return variable ? Append(*variable) : scanner.RefuseValue(start);
    }
    // A bare value that runs to the end of the text has already been refused inside `ReadBare`, so
    // it is not reported again here.
    const std::optional<std::string_view> bare = scanner.ReadBare();
    if (!bare) return false;
    return IsPlainLuaToken(*bare) ? Append(*bare) : scanner.RefuseValue(start);
  }

  // Gives the name of the new variable.
  std::optional<std::string> Hoist(std::string_view digits, Role role) {
    const std::optional<std::string> source = WideSource(digits, role);
    if (!source) return std::nullopt;
    // Counts on from the assignments already in the chunk: with two there, the new variable is
    // __i64_3. This keeps the names apart when several tables share a chunk.
    const std::string number = std::to_string(assignments.size() + 1);
    assignments.push_back(fmt::format(CSLuaTableUtils::INT64_NEW, number, *source));
    return std::string(CSLuaTableUtils::__i64) + number;
  }

  // Both answer true, as the scanner's refusals answer false.
  bool AppendKey(std::string_view source) { return Append("[") && Append(source) && Append("]"); }
  bool Append(std::string_view source) {
    constructor += source;
    return true;
  }

  TableScanner& scanner;
  std::vector<std::string>& assignments;
  std::string& constructor;
};
}  // namespace

void CSLuaTableUtils::Chunk::Append(const LuaTable& table) {
  constexpr std::string_view Return = "return ";
  const std::string_view source = table.GetLuaString();
  if (!source.starts_with(__i64)) {
    // The first match is the chunk's own return, since without assignments only a space stands
    // before it. A source without one is taken whole.
    const size_t place = source.find(Return);
    constructor += place == source.npos ? source : source.substr(place + Return.size());
    return;
  }
  // The table's own chunk numbers its variables from 1, which could clash with those already here,
  // so its wire text is converted anew into this chunk.
  TableScanner scanner(foundation::AsBytes(table.sourceLuaString));
  if (!Converter(scanner, *this).DecodeLuaTable()) throw platform::Error("a table has lost its wire text");
}

std::string CSLuaTableUtils::Chunk::Assignments() const {
  std::string text;
  // The last variable is assigned first. No assignment refers to another, so the order does not
  // change the result.
  for (const std::string& assignment : std::views::reverse(assignments)) text += assignment;
  return text;
}

std::string CSLuaTableUtils::Chunk::ToString() const {
  std::string text = Assignments();
  text += " return ";
  text += constructor;
  return text;
}

std::shared_ptr<LuaTable> CSLuaTableUtils::ParseLuaTable(std::string_view inputString) {
  const bool isShort = foundation::CountCharacters(foundation::Trim(inputString)) <= EmptyTableLength;
  return isShort ? std::make_shared<LuaTable>() : ParseLuaTable(foundation::AsBytes(inputString));
}

std::shared_ptr<LuaTable> CSLuaTableUtils::ParseLuaTable(std::span<const std::byte> inputString,
                                                         bool isSilent) {
  const auto table = std::make_shared<LuaTable>();
  if (inputString.size() <= EmptyTableLength) return table;

  TableScanner scanner(inputString);
  scanner.isSilent = isSilent;
  Chunk chunk;
  if (!Converter(scanner, chunk).DecodeLuaTable()) return nullptr;
  // `Chunk::Append` needs this text to convert the table again.
  table->sourceLuaString = foundation::AsText(inputString);
  table->SetLuaString(chunk.ToString());
  return table;
}

// On a refusal both the index and the chunk stay as they were, since nothing is appended before
// the key has been accepted.
bool CSLuaTableUtils::DecodeKey(std::span<const std::byte> inputString, size_t& index, Chunk& chunk) {
  TableScanner scanner(inputString, index);
  if (!Converter(scanner, chunk).DecodeKey()) return false;
  index = scanner.Position();
  return true;
}
