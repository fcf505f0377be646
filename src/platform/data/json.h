#pragma once

#include <cstddef>
#include <iterator>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>

#include "platform/data/value.h"

namespace platform {
// Members keep their order, and of two with one name the last counts. Whole numbers are `int64_t`, or
// `uint64_t` above it; others `double`. Raises for what is no JSON or is nested deeper than 256.
Value ParseJson(std::string_view text);

class JsonRange;

// A value in a `JsonDocument`. Asked for what it is not, it raises with the name of the nearest member.
class JsonView {
 public:
  // An item has the name of its list.
  std::string_view Name() const { return name; }

  // `JsonView`s, in the order of the text.
  JsonRange Members() const;
  JsonRange Items() const;
  // The member of that name, and of two the first.
  JsonView Get(std::string_view member) const;

  std::string_view AsText() const;
  // Whatever a `Value` converts to.
  template <class T> T As() const {
    std::optional<T> converted = ToValue().To<T>();
    if (!converted) Refuse("is of another kind or out of range");
    return *std::move(converted);
  }
  Value ToValue() const;

 private:
  friend class JsonDocument;
  friend class JsonRange;

  // A place as the parser knows it, whose large header stays out of this one.
  struct Place {
    const void* document;
    size_t index;
  };

  JsonView(Place place, std::string_view name) : place(place), name(name) {}
  [[noreturn]] void Refuse(std::string_view why) const;

  Place place;
  std::string_view name;
};

class JsonRange {
 public:
  JsonRange begin() const { return *this; }
  std::default_sentinel_t end() const { return {}; }

  JsonView operator*() const;
  JsonRange& operator++();
  bool operator==(std::default_sentinel_t) const { return next.place.index == endIndex; }

 private:
  friend class JsonView;

  JsonRange(JsonView first, size_t endIndex, bool areMembers)
      : next(first), endIndex(endIndex), areMembers(areMembers) {}

  JsonView next;
  size_t endIndex;
  bool areMembers;
};

// A whole text, checked as by `ParseJson` and then read where it stands, without a tree of values. All views
// and texts that come from it end with it.
class JsonDocument {
 public:
  explicit JsonDocument(std::string_view text);
  ~JsonDocument();

  JsonView Root() const;

 private:
  struct Parser;
  std::unique_ptr<Parser> parser;
};
}  // namespace platform
