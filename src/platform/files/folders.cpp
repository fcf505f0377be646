#include "platform/files/folders.h"

#include "platform/core/device.h"
#include "platform/core/singleton.h"

namespace platform {
namespace {
bool IsAndroid() { return Device::Instance().platform == RuntimePlatform::Android; }
}  // namespace

Folders& Folders::Instance() { return Singleton<Folders>(); }

std::string Folders::PackageLocation() const { return IsAndroid() ? PackageUrl() : package; }

std::string Folders::PackageUrl() const {
  return std::string(IsAndroid() ? PackageScheme : "file://") + package;
}
}  // namespace platform
