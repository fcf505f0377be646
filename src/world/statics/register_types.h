/*
 * Declares the call that enters `EntityStatic` into a type registry.
 */
#pragma once

#include "platform/types/type_registry.h"

namespace world {
void RegisterStatics(platform::TypeRegistry& types);
}  // namespace world
