/*
 * Declares the one call that makes the loader's types known to scripts.
 */
#pragma once

namespace platform {
class TypeRegistry;
}

namespace loader {
void RegisterTypes(platform::TypeRegistry& types);
}
