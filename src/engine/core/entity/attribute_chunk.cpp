#include "engine/core/entity/attribute_chunk.h"

#include <fmt/format.h>

#include <cmath>
#include <iterator>

#include "foundation/table_text/lua_literal.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"

namespace {
using foundation::LuaInteger, foundation::LuaLiteral;

constexpr size_t UsualSize = 512;

void AppendNumber(std::string& source, double number) {
  if (std::isnan(number)) {
    source += "0/0";
  } else if (std::isinf(number)) {
    source += number < 0 ? "-1/0" : "1/0";
  } else {
    fmt::format_to(std::back_inserter(source), "{}", number);
  }
}

class ValueWriter {
 public:
  explicit ValueWriter(CSLuaTableUtils::Chunk& chunk) : chunk(chunk), source(chunk.constructor) {}

  void operator()(std::monostate) { source += "nil"; }
  void operator()(bool flag) { source += flag ? "true" : "false"; }
  void operator()(const std::integral auto& number) { source += LuaInteger(number); }
  void operator()(const std::floating_point auto& number) { AppendNumber(source, number); }
  void operator()(const std::string& text) { source += LuaLiteral(text); }
  void operator()(const platform::Bytes& bytes) { source += LuaLiteral(foundation::AsText(bytes)); }
  void operator()(const std::shared_ptr<platform::LuaTable>& table) { chunk.Append(*table); }
  // An attribute whose type the client does not know.
  void operator()(const platform::Map&) { source += "{}"; }
  void operator()(const auto&) { throw platform::Error("no attribute can have such a value"); }

 private:
  CSLuaTableUtils::Chunk& chunk;
  std::string& source;
};
}  // namespace

AttributeChunk::AttributeChunk() {
  chunk.constructor.reserve(UsualSize);
  chunk.constructor = "return {";
}

void AttributeChunk::Add(std::string_view name, const platform::Value& value) {
  std::string& source = chunk.constructor;
  if (foundation::IsLuaName(name)) {
    source += name;
  } else {
    source.append("[").append(LuaLiteral(name)).append("]");
  }
  source += '=';
  std::visit(ValueWriter(chunk), value.GetContent());
  source += ',';
}

std::string_view AttributeChunk::Finish() {
  chunk.constructor += '}';
  if (!chunk.assignments.empty()) chunk.constructor.insert(0, chunk.Assignments());
  return chunk.constructor;
}
