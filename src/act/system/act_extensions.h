#pragma once

#include "platform/math/vector.h"
#include "proto/actdata/vectors.h"

// Turns the vector of a record into one of the engine.
inline platform::Vector3 ToVector3(const ACTVector3& vector) { return {vector.x, vector.y, vector.z}; }
