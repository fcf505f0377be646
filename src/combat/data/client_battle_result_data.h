#pragma once

#include <cstdint>

#include "platform/core/singleton.h"

// How the last fight went that the client has decided by itself.
struct ClientBattleResultData {
  static ClientBattleResultData& Instance() { return platform::Singleton<ClientBattleResultData>(); }

  int32_t winFlag = 0;
  float bloodRate = 0;  // the hit points that are left
  float passTime = 0;
  int32_t killMonsterNum = 0;
  int32_t skillUseNum = 0;
  int32_t star = 0;
};
