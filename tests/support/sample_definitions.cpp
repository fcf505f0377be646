/*
 * Points the configuration at the loose files under `ResPath` before `DefParser` loads the
 * definitions.
 */
#include "support/sample_definitions.h"

#include "foundation/system/system_config.h"
#include "net/definitions/def_parser.h"

void test::LoadSampleDefinitions() {
  SystemConfig& config = SystemConfig::Instance();
  config.IsUseFileSystem = false;
  config.RuntimeResourcePath = config.ResPath;
  DefParser::Instance().InitEntityData();
}
