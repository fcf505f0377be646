#include "world/player/player_setting_manager.h"

#include "config/lookups/global_params_helper.h"

float PlayerSettingManager::battleDistanceLimit() const { return global_params_helper::distance_limit(); }
