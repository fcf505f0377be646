#include "standin/game/table_text.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <map>
#include <optional>

#include "platform/data/parse_integer.h"
#include "platform/script/int64.h"
#include "platform/script/lua_stack.h"
#include "standin/game/bytes.h"

namespace standin {
namespace {
using platform::Error, platform::LuaTable, platform::ParseInteger, platform::Value;

constexpr size_t MaxTextBytes = 999;
constexpr int MaxDepth = 100;

std::string PackText(std::string_view text) {
  if (text.size() > MaxTextBytes)
    throw Error("a text of {} bytes is too long for a table, which takes {}", text.size(), MaxTextBytes);
  return fmt::format("s{:03}{}", text.size(), text);
}

std::string PackInteger(int64_t number) {
  const bool isWide = number < -platform::MaxExactNumber || number > platform::MaxExactNumber;
  return fmt::format("{}{}", isWide ? "L" : "", number);
}

std::string PackNumber(double number) {
  if (number == std::trunc(number) && std::abs(number) <= platform::MaxExactNumber)
    return PackInteger(static_cast<int64_t>(number));
  if (!std::isfinite(number)) throw Error("{} cannot stand in a table", number);
  return fmt::format("{}", number);
}

// Texts behind numbers.
struct Key {
  std::optional<std::string> text;
  int64_t number = 0;
  auto operator<=>(const Key&) const = default;
};

Key ToKey(const Value& value) {
  if (const auto* text = value.GetIf<std::string>(); text && !text->empty()) return {*text};
  const auto number = value.To<int64_t>();
  if (!number || value.As<double>() != static_cast<double>(*number))
    throw Error("the key of a table that travels is an integer or a text, not {}", value.Describe());
  return {std::nullopt, *number};
}

std::string Pack(const platform::LuaReference& table, int depth);

std::string PackValue(const Value& value, int depth) {
  if (const auto* flag = value.GetIf<bool>()) return *flag ? "true" : "false";
  if (const auto* text = value.GetIf<std::string>()) return PackText(*text);
  if (const auto* number = value.GetIf<double>()) return PackNumber(*number);
  if (const auto* number = value.GetIf<int64_t>()) return PackInteger(*number);
  if (const auto* number = value.GetIf<uint64_t>()) return fmt::format("L{}", *number);
  if (const auto* table = value.GetIf<platform::LuaReference>()) return Pack(*table, depth + 1);
  throw Error("{} cannot stand in a table that travels", value.Describe());
}

std::string Pack(const platform::LuaReference& table, int depth) {
  if (depth > MaxDepth) throw Error("a table nests deeper than {} levels", MaxDepth);
  const platform::lua_stack::Visit visit(table);
  platform::lua_stack::TableWalk walk(visit.lua, -1);
  if (!walk) throw Error("a function cannot travel");

  std::map<Key, std::string> entries;
  while (walk.NextEntry()) {
    const auto read = [&](int index) {
      return platform::lua_stack::ReadValue(visit.lua, index).value_or(Value());
    };
    entries.emplace(ToKey(read(-2)), PackValue(read(-1), depth));
  }

  std::string packed;
  for (const auto& [key, value] : entries) {
    packed += packed.empty() ? '{' : ',';
    packed += key.text ? PackText(*key.text) : fmt::to_string(key.number);
    packed += '=' + value;
  }
  return (packed.empty() ? "{" : packed) + '}';
}

// Reads what a client writes, without the forms that only servers use.
class TableReader {
 public:
  explicit TableReader(std::string_view text) : left(text), size(text.size()) {}

  std::shared_ptr<LuaTable> ReadAll() {
    auto table = ReadTable(1);
    if (!left.empty()) Refuse("has something behind it");
    return table;
  }

 private:
  std::shared_ptr<LuaTable> ReadTable(int depth) {
    if (depth > MaxDepth) Refuse("nests too deep");
    auto table = std::make_shared<LuaTable>();
    Expect('{');
    if (Take('}')) return table;
    do {
      const bool isText = left.starts_with('s');
      const std::string key = isText ? std::string(ReadText()) : fmt::to_string(ReadInteger(ReadWord()));
      if (key.empty() || table->ContainsKey(key)) Refuse("has a key twice, or an empty one");
      Expect('=');
      table->Add(key, isText, ReadValue(depth));
    } while (Take(','));
    Expect('}');
    return table;
  }

  Value ReadValue(int depth) {
    if (left.starts_with('{')) return ReadTable(depth + 1);
    if (left.starts_with('s')) return ReadText();
    const std::string_view word = ReadWord();
    if (word == "True" || word == "False") return word == "True";
    if (word.find_first_of(".E") == word.npos) return ReadInteger(word);
    double number = 0;
    const auto [end, error] = std::from_chars(word.begin(), word.end(), number);
    if (error != std::errc() || end != word.end()) Refuse("has a value of no kind");
    return number;
  }

  int64_t ReadInteger(std::string_view word) {
    const std::optional<int64_t> number = ParseInteger<int64_t>(word);
    if (!number) Refuse("has no integer where one belongs");
    return *number;
  }

  std::string_view ReadText() {
    constexpr size_t HeadSize = 4;  // "s012"
    const auto count = ParseInteger<uint16_t>(left.substr(1, HeadSize - 1));
    if (!count || left.size() < HeadSize + *count) Refuse("has a text with a wrong count");
    const std::string_view text = left.substr(HeadSize, *count);
    left.remove_prefix(HeadSize + *count);
    return text;
  }

  std::string_view ReadWord() {
    const std::string_view word = left.substr(0, left.find_first_of("=,}"));
    left.remove_prefix(word.size());
    return word;
  }

  bool Take(char sign) {
    const bool isThere = left.starts_with(sign);
    left.remove_prefix(isThere);
    return isThere;
  }
  void Expect(char sign) {
    if (!Take(sign)) Refuse(fmt::format("lacks a '{}'", sign));
  }

  [[noreturn]] void Refuse(std::string_view fault) const {
    throw ProtocolError("the text of a table {}, at byte {}", fault, size - left.size());
  }

  std::string_view left;
  const size_t size;
};
}  // namespace

std::string PackTable(const platform::LuaReference& table) { return Pack(table, 1); }

std::shared_ptr<LuaTable> ParseTable(std::string_view text) { return TableReader(text).ReadAll(); }
}  // namespace standin
