#pragma once

namespace platform {
class TypeRegistry;
}

namespace sdk {
// The managers that start-up finds by their names. `PlatformSdkMgr` is there already.
void AddAndroidManagers(platform::TypeRegistry& types);
}  // namespace sdk
