#pragma once

#include <span>
#include <string>
#include <string_view>

#include "platform/core/error.h"
#include "platform/data/value.h"
#include "platform/types/conversion.h"

// What the content's JSON may say. Whoever makes a mistake there hears of it from the builder, and not from a
// client that leaves something out. Each error begins with the member that it is about.
namespace builder {
// Raises if it is no object, and if a name stands twice in one.
platform::Map ReadObject(const std::string& json);

// Takes the built-in shaders, which materials may name where they are written in place.
void UseShaders(const std::string& json);

struct Member {
  std::string_view name;
  const platform::Shape* shape;

  template <class T> static constexpr Member Of(std::string_view name) {
    return {name, &platform::Conversion<T>::shape};
  }
};
// All raise for a name that has no meaning there, and for a value of another kind.
void CheckMembers(const platform::Map& members, std::span<const Member> known, std::string_view owner);
void CheckValue(std::string_view name, const platform::Value& value, const platform::Shape& shape);
// An object of a scene or a template, with all that it holds. Fields of components that belong to the
// client's upper rooms are left to the client.
void CheckObject(const platform::Map& object);

template <class Record> Record ReadRecord(const platform::Map& members) {
  CheckValue("it", members, platform::Conversion<Record>::shape);
  if (std::optional<Record> record = platform::FromValue<Record>(members)) return *std::move(record);
  throw platform::Error("one of its numbers is out of range");
}
}  // namespace builder
