#pragma once

namespace platform {
class TypeRegistry;
}

namespace hud {
void RegisterTypes(platform::TypeRegistry& types);
}
