#pragma once

#include <type_traits>

#include "proto/codec/record.h"

namespace proto {
// A map travels as a list of these.
template <class OfMap> struct MapEntry {
  using Map = OfMap;
  using Key = std::conditional_t<std::is_same_v<typename Map::key_type, int32_t>, int32_t, NullableText>;

  PROTO_RECORD(MapEntry);
  PROTO_REQUIRED(1, Key, key);
  PROTO_FIELD(2, typename Map::mapped_type, value);
};
}  // namespace proto
