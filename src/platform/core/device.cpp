#include "platform/core/device.h"

#include "platform/core/singleton.h"

namespace platform {
Device& Device::Instance() { return Singleton<Device>(); }
}  // namespace platform
