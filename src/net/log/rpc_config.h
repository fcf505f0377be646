#pragma once

#include "foundation/text/small_utilities.h"

// What the peers of the remote calls agree on.
namespace RPCConfig {
// The beginnings of the methods' names.
using CommonUtils::RPC_HEAD, CommonUtils::SVR_RPC_HEAD;

// Positions travel as integers: this many to a metre.
inline constexpr float POSITION_SCALE = 100;
}  // namespace RPCConfig
