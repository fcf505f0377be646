#include "hud/register_types.h"

void hud::RegisterSkillWheel(platform::TypeRegistry& /*types*/) {}
