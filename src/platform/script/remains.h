#pragma once

#include <optional>
#include <typeinfo>

#include "platform/script/object_box.h"
#include "platform/types/conversion.h"

namespace platform {
// What a script still holds of a destroyed object. Other parameters refuse that, so a call that shall pass it
// over, or answer for it, has an overload for it.
struct Remains {};

template <> struct Conversion<Remains> {
  static constexpr Shape shape{Shape::Kind::Object, &typeid(Object)};
  static std::optional<Remains> Read(lua_State* lua, int index) {
    const ObjectBox* box = ToObjectBox(lua, index);
    return box && !Object::Find(box->handle) ? std::optional(Remains()) : std::nullopt;
  }
};
}  // namespace platform
