#include "hud/register_types.h"

void hud::RegisterNumbers(platform::TypeRegistry& /*types*/) {}
