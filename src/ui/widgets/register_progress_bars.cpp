#include "platform/script/binding.h"
#include "ui/register_types.h"

void ui::RegisterProgressBars(platform::TypeRegistry& /*types*/) {}
