#include "ui/register_types.h"

void ui::RegisterScreenWidgets(platform::TypeRegistry& /*types*/) {}
