/*
 * Holds an animation curve as a record: a list of keys, each with time, value and two tangents.
 */
#pragma once

#include "proto/codec/record.h"

struct ACTKeyframe {
  PROTO_RECORD(ACTKeyframe);
  PROTO_FIELD(1, float, time);
  PROTO_FIELD(2, float, value);
  PROTO_FIELD(3, float, inTangent);
  PROTO_FIELD(4, float, outTangent);
  PROTO_FIELD(5, int32_t, tangentMode);
};

struct ACTAnimationCurve {
  PROTO_RECORD(ACTAnimationCurve);
  PROTO_FIELD(11, std::vector<ACTKeyframe>, keyframeList);
};
