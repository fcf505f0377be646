#include "sdk/platform_sdk_mgr.h"

#include "foundation/text/a10001.h"
#include "platform/core/application.h"

using namespace platform;

namespace {
struct SdkNames : foundation::Names<SdkNames> {
  const std::string ChannelWithoutSdk = Text(436);
};
}  // namespace

Ref<PlatformSdkMgr> PlatformSdkMgr::Instance() { return Singleton<Ref<PlatformSdkMgr>>(); }

void PlatformSdkMgr::OnCreated() { Singleton<Ref<PlatformSdkMgr>>() = this; }

std::string PlatformSdkMgr::GetChannelId() const { return SdkNames::Instance().ChannelWithoutSdk; }

void PlatformSdkMgr::RestartGame() { Application::Quit(); }
