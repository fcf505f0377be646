/*
 * Serves builds without an SDK and keeps the callbacks for all builds. Functions that take a
 * callback store it and then ask for the operation by name, which leads to the virtual Call.
 */
#include "sdk/platform_sdk_mgr.h"

#include "platform/core/singleton.h"

using namespace platform;

namespace {
// Texts are copied into a std::string, and the list that is missing becomes no value. The rest
// passes unchanged.
struct AsValue {
  sdk::Value operator()(std::string_view text) const { return std::string(text); }
  sdk::Value operator()(sdk::NoTexts) const { return {}; }
  sdk::Value operator()(auto answer) const { return answer; }
};
}  // namespace

Ref<PlatformSdkMgr> PlatformSdkMgr::Instance() { return Singleton<Ref<PlatformSdkMgr>>(); }

void PlatformSdkMgr::OnCreated() { Singleton<Ref<PlatformSdkMgr>>() = this; }

sdk::Value PlatformSdkMgr::Call(const sdk::Operation& operation, const sdk::Values& arguments) {
  // A function goes before the answer, which then only declares the type.
  if (operation.run) return operation.run(*this, arguments);
  return std::visit(AsValue(), operation.answer);
}

void PlatformSdkMgr::Login(Action<const Texts&> loginSuccessCB, const Action<int32_t>&) {
  // Stored before asking, so that it is in place if the login finishes during the call.
  loginSuccessFunction = std::move(loginSuccessCB);
  Ask("Login");
}

void PlatformSdkMgr::SetLoginDataToSDK(std::string_view jsonData, Action<std::string_view> setJsonToSDKCB) {
  setJsonToSDKFunction = std::move(setJsonToSDKCB);
  Ask("SetLoginDataToSDK", jsonData);
}

void PlatformSdkMgr::ShowSDKLog(std::string_view functionName, const SdkRole& role) {
  // The order has to match the operation's parameter list.
  Ask("ShowSDKLog", functionName, role.roleId, role.roleName, role.roleLevel, role.vipLevel, role.serverId,
      role.serverName, role.diamond, role.guildName, role.createTime, role.professionid, role.guildDbid,
      role.pos, role.guidePos, role.rolePower, role.friendList);
}
