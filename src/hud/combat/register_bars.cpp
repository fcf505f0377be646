#include "hud/register_types.h"

void hud::RegisterBars(platform::TypeRegistry& /*types*/) {}
