#pragma once

namespace platform {
class TypeRegistry;
}

namespace net {
void RegisterTypes(platform::TypeRegistry& types);
}
