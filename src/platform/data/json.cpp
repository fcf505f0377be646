#include "platform/data/json.h"

#include <simdjson.h>

namespace platform {
namespace {
constexpr size_t MaxDepth = 256;

Value Convert(simdjson::dom::element element) {
  using enum simdjson::dom::element_type;
  switch (element.type()) {
    case NULL_VALUE: return {};
    case BOOL: return bool(element);
    case INT64: return int64_t(element);
    case UINT64: return uint64_t(element);
    case DOUBLE: return double(element);
    case STRING: return std::string_view(element);
    case ARRAY: {
      List list;
      for (const simdjson::dom::element item : simdjson::dom::array(element)) list.push_back(Convert(item));
      return list;
    }
    case OBJECT: {
      Map map;
      for (const auto [key, item] : simdjson::dom::object(element)) map.Set(key, Convert(item));
      return map;
    }
  }
  return {};
}
}  // namespace

Value ParseJson(std::string_view text) {
  const simdjson::padded_string padded(text);
  simdjson::dom::parser parser;
  simdjson::dom::element root;
  simdjson::error_code error = parser.allocate(padded.size(), MaxDepth);
  if (!error) error = parser.parse(padded).get(root);
  if (error == simdjson::DEPTH_ERROR) throw Error("JSON nested deeper than {}", MaxDepth);
  if (error) throw Error("no JSON: {}", simdjson::error_message(error));
  return Convert(root);
}
}  // namespace platform
