#pragma once

namespace platform {
class TypeRegistry;
}

namespace ui {
void RegisterTypes(platform::TypeRegistry& types);
}
