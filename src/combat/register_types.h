#pragma once

namespace platform {
class TypeRegistry;
}

namespace combat {
void RegisterTypes(platform::TypeRegistry& types);
}
