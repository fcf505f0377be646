#pragma once

#include <cstdint>

#include "platform/core/not_built.h"
#include "proto/actdata/actor.h"

// The action-data records by id.
struct ACTRunTimeData {
  // Null without a record.
  static const ACTDataActor* GetActorData(int32_t /*id*/) {
    throw platform::NotBuilt("ACTRunTimeData.GetActorData");
  }
};
