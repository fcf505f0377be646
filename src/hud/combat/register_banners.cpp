#include "hud/register_types.h"

void hud::RegisterBanners(platform::TypeRegistry& /*types*/) {}
