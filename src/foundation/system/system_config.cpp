/*
 * Gives access to the one shared configuration and looks up raw cfg texts in its table.
 */
#include "foundation/system/system_config.h"

#include "platform/core/singleton.h"

SystemConfig& SystemConfig::Instance() { return platform::Singleton<SystemConfig>(); }

std::string SystemConfig::GetValueInCfg(std::string_view key) {
  const std::string* value = Instance().CfgNodeData.Find(key);
  return value ? *value : std::string();
}
