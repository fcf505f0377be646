#include "platform/script/binding.h"
#include "ui/register_types.h"

void ui::RegisterChat(platform::TypeRegistry& /*types*/) {}
