/*
 * Declares the call that makes the SDK types known to scripts.
 */
#pragma once

namespace platform {
class TypeRegistry;
}

namespace sdk {
void RegisterTypes(platform::TypeRegistry& types);
}
