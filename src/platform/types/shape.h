#pragma once

#include <string>
#include <typeinfo>

namespace platform {
// The type of a member or a parameter, for those who know it only at run time.
struct Shape {
  enum class Kind {
    Any,
    Bool,
    Integer,
    Real,
    Text,
    Bytes,
    Enum,
    Record,
    Object,
    List,
    Map,
    Optional,
    ScriptFunction,
    ScriptTable,
  };

  Kind kind;
  const std::type_info* type = nullptr;  // of a number, an enumeration, a record or an object
  const Shape* item = nullptr;           // of a list, a map or an optional
  const Shape* key = nullptr;            // of a map

  // The range of an integer, from `lowest` up to, but not including, `end`.
  double lowest = 0, end = 0;

  // For people: "int32", "list of SceneObject".
  std::string Name() const;
};
}  // namespace platform
