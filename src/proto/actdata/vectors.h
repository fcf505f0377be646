#pragma once

#include "platform/math/color.h"
#include "proto/codec/record.h"

// Records hold these in fields whose names end in `Real`. The engine's vector of the same name without that
// ending doesn't travel, and nothing derives it on reading.

struct ACTVector2 {
  PROTO_RECORD(ACTVector2);
  PROTO_FIELD(11, float, x);
  PROTO_FIELD(12, float, y);
};

struct ACTVector3 {
  PROTO_RECORD(ACTVector3);
  PROTO_FIELD(11, float, x);
  PROTO_FIELD(12, float, y);
  PROTO_FIELD(13, float, z);

  static const ACTVector3 One;
};
inline constexpr ACTVector3 ACTVector3::One{1, 1, 1};

// Four numbers, or a colour: red, green, blue, alpha.
struct ACTVector4 {
  PROTO_RECORD(ACTVector4);
  PROTO_FIELD(11, float, x);
  PROTO_FIELD(12, float, y);
  PROTO_FIELD(13, float, z);
  PROTO_FIELD(14, float, w);

  platform::Color ToColor() const { return {x, y, z, w}; }
};
