#include "hud/register_types.h"

void hud::RegisterMapDots(platform::TypeRegistry& /*types*/) {}
