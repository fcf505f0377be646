#include "hud/register_types.h"

void hud::RegisterMarkers(platform::TypeRegistry& /*types*/) {}
