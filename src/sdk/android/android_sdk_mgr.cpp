#include "sdk/android/android_sdk_mgr.h"

#include "foundation/log/logger_helper.h"
#include "platform/files/folders.h"
#include "platform/scene/scene_object.h"
#include "sdk/android/android_operation.h"

using namespace platform;

namespace {
using Texts = PlatformSdkMgr::Texts;

std::string ReadText(std::string_view field) { return sdk::HostField{field}.ReadText(); }

// The host's log hears of a login, but never of its token.
Texts ReadMainLogin(AndroidSdkMgr& manager) {
  manager.WriteHostLog("AfterGetInfoNoNull");
  const std::string channelCode = ReadText("channel_code"), uid = ReadText("uid");
  manager.WriteHostLog("uid:" + uid);
  manager.WriteHostLog("channel_code:" + channelCode);
  return {channelCode, uid, ReadText("product_code"), ReadText("token")};
}

Texts ReadOverseasLogin(AndroidSdkMgr& manager) {
  return {ReadText("uid"), ReadText("token"), manager.GetChannelId()};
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
  const auto* const ofAndroid = sdk::AndroidOperation::Find(operation.name);
  return ofAndroid ? ofAndroid->Run({*this, operation, arguments})
                   : PlatformSdkMgr::Call(operation, arguments);
}

void AndroidSdkMgr::WriteHostLog(std::string_view line) {
  RunLogged("the host's log", [&] { Ask("Log", line); });
}

std::string AndroidSdkMgr::GetStringFromJava(std::string_view key) {
  try {
    return sdk::HostField{key}.Read<std::string>();
  } catch (const HostError& error) {
    LoggerHelper::Except(error);
    return "";
  }
}

std::string AndroidSdkMgr::ShareImagePath() { return Folders::Instance().data + "/ewm.png"; }
