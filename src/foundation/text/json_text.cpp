#include "foundation/text/json_text.h"

#include <fmt/format.h>

#include <cmath>

#include "foundation/text/json_string.h"
#include "platform/core/error.h"

using namespace platform;

namespace foundation {
namespace {
struct JsonWriter {
  void operator()(std::monostate) { json += "null"; }
  void operator()(bool flag) { json += flag ? "true" : "false"; }
  template <Number T> void operator()(T number) {
    if (!std::isfinite(static_cast<double>(number))) throw Error("JSON has no number {}", number);
    fmt::format_to(std::back_inserter(json), "{}", number);
  }
  void operator()(const std::string& text) { json += JsonString(text); }
  void operator()(const List& list) {
    json += '[';
    for (const Value& item : list) {
      if (&item != &list.front()) json += ',';
      Write(item);
    }
    json += ']';
  }
  void operator()(const Map& map) {
    json += '{';
    for (bool isFirst = true; const auto& [key, item] : map) {
      if (!std::exchange(isFirst, false)) json += ',';
      json += JsonString(key) + ':';
      Write(item);
    }
    json += '}';
  }
  template <class T> void operator()(T other) { throw Error("JSON has no {}", Value(other).Describe()); }

  void Write(const Value& value) { std::visit(*this, value.GetContent()); }

  std::string& json;
};
}  // namespace

std::string JsonText(const Value& value) {
  std::string json;
  JsonWriter{json}.Write(value);
  return json;
}
}  // namespace foundation
