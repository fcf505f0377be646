#pragma once

#include "platform/math/vector.h"
#include "proto/actdata/vectors.h"

// The engine's vector for one of the records.
inline platform::Vector3 ToVector3(const ACTVector3& vector) { return {vector.x, vector.y, vector.z}; }
