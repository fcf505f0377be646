#include "platform/data/json.h"

#include <simdjson.h>

#include <bit>

#include "platform/data/max_depth.h"

namespace platform {
namespace {
namespace dom = simdjson::dom;
}  // namespace

// The parser's elements and iterators hold a place in its document and nothing else, so `bit_cast` turns them
// into a `Place` and back.
struct JsonDocument::Parser : dom::parser {};

JsonDocument::JsonDocument(std::string_view text) : parser(std::make_unique<Parser>()) {
  simdjson::error_code error = parser->allocate(text.size(), MaxDepth);
  if (!error) error = parser->parse(text.data(), text.size()).error();
  if (error == simdjson::DEPTH_ERROR) throw Error("JSON nested deeper than {}", MaxDepth);
  if (error) throw Error("no JSON: {}", simdjson::error_message(error));
}

JsonDocument::~JsonDocument() = default;

JsonView JsonDocument::Root() const { return {std::bit_cast<JsonView::Place>(parser->doc.root()), {}}; }

JsonRange JsonView::Members() const {
  dom::object object;
  if (std::bit_cast<dom::element>(place).get(object)) Refuse("is no object");
  return {{std::bit_cast<Place>(object.begin()), name}, std::bit_cast<Place>(object.end()).index, true};
}

JsonRange JsonView::Items() const {
  dom::array array;
  if (std::bit_cast<dom::element>(place).get(array)) Refuse("is no list");
  return {{std::bit_cast<Place>(array.begin()), name}, std::bit_cast<Place>(array.end()).index, false};
}

JsonView JsonView::Get(std::string_view member) const {
  for (const JsonView candidate : Members()) {
    if (candidate.name == member) return candidate;
  }
  Refuse(fmt::format("has no {:?}", member));
}

std::string_view JsonView::AsText() const {
  std::string_view text;
  if (std::bit_cast<dom::element>(place).get(text)) Refuse("is no text");
  return text;
}

Value JsonView::ToValue() const {
  const auto element = std::bit_cast<dom::element>(place);
  using enum dom::element_type;
  switch (element.type()) {
    case NULL_VALUE: return {};
    case BOOL: return bool(element);
    case INT64: return int64_t(element);
    case UINT64: return uint64_t(element);
    case DOUBLE: return double(element);
    case STRING: return std::string_view(element);
    case ARRAY: {
      List list;
      for (const JsonView item : Items()) list.push_back(item.ToValue());
      return list;
    }
    case OBJECT: {
      Map map;
      for (const JsonView member : Members()) map.Set(member.name, member.ToValue());
      return map;
    }
  }
  return {};
}

void JsonView::Refuse(std::string_view why) const {
  if (name.empty()) throw Error("the JSON text {}", why);
  throw Error("{:?} {}", name, why);
}

JsonView JsonRange::operator*() const {
  if (!areMembers) return next;
  const auto member = std::bit_cast<dom::object::iterator>(next.place);
  return {std::bit_cast<JsonView::Place>(member.value()), member.key()};
}

JsonRange& JsonRange::operator++() {
  auto member = std::bit_cast<dom::object::iterator>(next.place);
  auto item = std::bit_cast<dom::array::iterator>(next.place);
  next.place = areMembers ? std::bit_cast<JsonView::Place>(++member) : std::bit_cast<JsonView::Place>(++item);
  return *this;
}

Value ParseJson(std::string_view text) { return JsonDocument(text).Root().ToValue(); }
}  // namespace platform
