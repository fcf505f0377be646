#pragma once

namespace platform {
class TypeRegistry;
}

namespace act {
void RegisterTypes(platform::TypeRegistry& types);
}
