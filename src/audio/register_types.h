#pragma once

namespace platform {
class TypeRegistry;
}

namespace audio {
void RegisterTypes(platform::TypeRegistry& types);
}
