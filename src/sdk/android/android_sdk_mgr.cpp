#include "sdk/android/android_sdk_mgr.h"

#include "foundation/log/logger_helper.h"
#include "platform/scene/scene_object.h"
#include "sdk/android/host_config.h"
#include "sdk/android/host_operations.h"
#include "sdk/android/own_operations.h"

using namespace platform;

namespace {
using Texts = PlatformSdkMgr::Texts;

// The host's log hears of a login, but never of its token.
Texts ReadMainLogin(PlatformSdkMgr& manager) {
  manager.Ask("Log", "AfterGetInfoNoNull");
  const std::string channelCode = sdk::ReadText("channel_code"), uid = sdk::ReadText("uid");
  manager.Ask("Log", "uid:" + uid);
  manager.Ask("Log", "channel_code:" + channelCode);
  return {channelCode, uid, sdk::ReadText("product_code"), sdk::ReadText("token")};
}

Texts ReadOverseasLogin(PlatformSdkMgr& manager) {
  return {sdk::ReadText("uid"), sdk::ReadText("token"), manager.GetChannelId()};
}

constexpr sdk::AndroidChannel MainChannel = {"AndroidSdkMgr", true, ReadMainLogin};
constexpr sdk::AndroidChannel OverseasChannel = {"AndroidUsSdkMgr", false, ReadOverseasLogin};
}  // namespace

AndroidSdkMgr::AndroidSdkMgr() : AndroidSdkMgr(MainChannel) {}
AndroidUsSdkMgr::AndroidUsSdkMgr() : AndroidSdkMgr(OverseasChannel) {}

// From here on the host sends its messages to the driver object.
void AndroidSdkMgr::OnCreated() {
  PlatformSdkMgr::OnCreated();
  LoggerHelper::Info("[AndroidSDK] Init [Start]");
  const std::string& driver = GetOwner().GetName();
  HostObject::Activity().Call("setAndroidCallbackEngineObjectName", driver);
  LoggerHelper::Info("[AndroidSDK] setAndroidCallbackEngineObjectName:{0} [OK]", driver);
  Ask("set_IsLoginUI", true);
  utils = std::make_unique<AndroidUtils>(driver);
  LoggerHelper::Info("[AndroidSDK] AndroidUtils:AndroidUtils [OK]");
}

sdk::Value AndroidSdkMgr::Call(const sdk::Operation& operation, const sdk::Values& arguments) {
  const sdk::Request request{*this, operation, arguments};
  for (const auto serve : {sdk::DoOwnOperation, sdk::AskHost}) {
    if (std::optional<sdk::Value> answer = serve(request)) return *std::move(answer);
  }
  return PlatformSdkMgr::Call(operation, arguments);
}

std::string AndroidSdkMgr::GetStringFromJava(std::string_view key) {
  return sdk::ReadLogged<std::string>(key);
}
