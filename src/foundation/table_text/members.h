#pragma once

#include <vector>

#include "platform/types/type.h"

// What packing and reading need to know of a type.
namespace foundation {
enum class Inherited { No, Yes };

// In the order of their rows, those of the bases first. Of a record only what can be both read and written
// counts, since nothing else is in its copies.
std::vector<const platform::Property*> MembersOf(const platform::Type& type, Inherited inherited);

inline const platform::Shape& WithoutOptional(const platform::Shape& shape) {
  return shape.kind == platform::Shape::Kind::Optional ? *shape.item : shape;
}

// The keys of all other maps are string keys.
bool HasIntegerKeys(const platform::Shape& map);
}  // namespace foundation
