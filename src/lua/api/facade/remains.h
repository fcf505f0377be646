#pragma once

#include <optional>
#include <typeinfo>

#include "platform/script/object_box.h"
#include "platform/types/conversion.h"

namespace lua_api {
// What a script still holds of a destroyed object. Other parameters refuse that, so a call that shall pass it
// over has an overload for it.
struct Remains {};
}  // namespace lua_api

template <> struct platform::Conversion<lua_api::Remains> {
  static constexpr Shape shape{Shape::Kind::Object, &typeid(Object)};
  static std::optional<lua_api::Remains> Read(lua_State* lua, int index) {
    const ObjectBox* box = ToObjectBox(lua, index);
    return box && !Object::Find(box->handle) ? std::optional(lua_api::Remains()) : std::nullopt;
  }
};
