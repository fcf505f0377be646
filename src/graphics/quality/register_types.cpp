#include "graphics/quality/register_types.h"

#include "platform/picture/look.h"
#include "platform/script/binding.h"

void graphics::RegisterQualityTypes(platform::TypeRegistry& /*types*/) {}

void graphics::AddQualityLooks() {}
