/*
 * Does the operations that need a decision, a conversion or the manager's own state besides a
 * plain call of the host. DoOwnOperation finds the function for the operation's name in Table and
 * runs it with the request. The login runs through several of them: Login starts it at the host,
 * SetLoginDataToSDK passes on the server's response and has ParsingJsonData store the user id, and
 * SetupInfo gives the result to the stored callback. Steps that are operations themselves go back
 * through the manager's Ask, and ShowSDKLog and ShareImage build a HostCall on the spot.
 */
#include "sdk/android/own_operations.h"

#include "foundation/log/logger_helper.h"
#include "foundation/system/network_addresses.h"
#include "foundation/system/system_config.h"
#include "foundation/text/json_text.h"
#include "foundation/text/number_text.h"
#include "platform/data/json.h"
#include "sdk/android/gotye_status_code.h"
#include "sdk/android/host_config.h"
#include "sdk/android/host_operations.h"

namespace sdk {
namespace {
using namespace platform;

void CallHost(std::string_view method) { HostObject::Activity().Call(method); }

bool IsLoggedIn(const Request& request) { return request.manager.Ask<bool>("get_IsLoginDone"); }

// ---- Login ----

Value Login(const Request& request) {
  // The state changes only this line; the host's login is called either way.
  LoggerHelper::Info("[AndroidSdk] Login Platform:{0}", IsLoggedIn(request) ? "[Has Login]" : "[Start]");
  CallHost("login");
  return {};
}

// Whoever has the response can play as that user, so no line may hold it.
Value SetLoginDataToSDK(const Request& request) {
  LoggerHelper::Info("[AndroidSdk] Login SetLoginDataToSDK");
  // The host gets the response before it is parsed, so it has it even if ParsingJsonData raises.
  HostObject::Activity().CallWith("setLoginDataToSDK", request.arguments);
  request.manager.Ask("ParsingJsonData", request.Text());
  return {};
}

// Takes the user id out of {"content": {"data": {"userId": 7}}}.
Value ParsingJsonData(const Request& request) {
  platform::Value place = ParseJson(request.Text());
  // Goes one level deeper with each key, so `place` is the whole response first and the user id
  // last.
  for (const std::string_view key : {"content", "data", "userId"}) {
    const Map* members = place.GetIf<Map>();
    // Raises if something other than an object stands where a key is looked up, for example a list
    // as "content".
    if (!members) throw Error("the login response has no object around \"{}\"", key);
    const platform::Value* member = members->Find(key);
    // A key that is absent or null is no error: the name is logged and UserID keeps its former
    // value.
    if (!member || member->IsNone()) {
      LoggerHelper::Info("[AndroidSdk] Login SetLoginDataToSDK :{0} is null", key);
      return {};
    }
    place = *member;
  }
  const auto* text = place.GetIf<std::string>();
  // A text is taken without its quotes. Anything else is stored as its JSON text, so the number 7
  // becomes "7".
  request.manager.UserID = text ? *text : foundation::JsonText(place);
  return {};
}

Value OnSwitchAccount(const Request& request) {
  // Without a login there is no user to switch from, so the host's login is called instead.
  const std::string_view method = IsLoggedIn(request) ? "switchUser" : "login";
  CallHost(method);
  LoggerHelper::Info("[OnSwitchAccount] OperResult:{0}", method);
  return {};
}

// Hands the result of a login to whoever waits for it.
Value SetupInfo(const Request& request) {
  AndroidSdkMgr& manager = request.manager;
  manager.Ask("Log", "AfterGetInfo");
  // `PlatformSdkMgr::Login` stores this callback. Without one the login data is not even read.
  if (!manager.loginSuccessFunction) {
    manager.Ask("Log", "no loginsuccessfunction");
    return {};
  }
  LoggerHelper::Info("[AndroidSDK] Init [loginSuccessFunction]");
  // The callback is kept, so another SetupInfo calls it again with data read anew.
  manager.loginSuccessFunction(manager.channel.readLogin(manager));
  return {};
}

Value GetRecommendedServerId(const Request&) {
  return foundation::ParseNumber<int32_t>(ReadText("targetServerId"));
}

// ---- The shop, and sharing ----

Value Gift(const Request& request) {
  if (request.manager.channel.hasGifts) CallHost("gift");
  return {};
}

// Here the caller names the host's method.
Value ShowSDKLog(const Request& request) {
  // The first argument, functionName, becomes the method, and the row sends UserID and then
  // everything from roleId on. An empty name calls nothing, since Make skips a call without a
  // method. The HostCall only views the request's text and must not outlive it.
  return HostCall{request.operation.name, request.Text(), "UserID, roleId, ..."}.Make(request);
}

Value InitWxID(const Request&) {
  const std::string id = SystemConfig::GetValueInCfg("wxAppId");
  LoggerHelper::Info(id.empty() ? "Not Found wxAppId:{0}" : "wxAppId:{0}", id);
  // Without an id in the configuration the host is not called at all.
  if (!id.empty()) HostObject::Activity().Call("InitWXSdk", id);
  return {};
}

Value ShareImage(const Request& request) {
  if (request.Text().empty()) return {};
  return HostCall{request.operation.name, "shareImage", "url", "[微信分享] 分享图片:{0}"}.Make(request);
}

// ---- The device ----

Value OnSetupNotification(const Request& request) {
  request.manager.maxEnergyHandler();
  return {};
}

Value CheckPermission(const Request& request) {
  constexpr int32_t Granted = 1;
  // The host answers with a number, but the operation is declared as a bool. A plain row in
  // host_operations.cpp would ask the host for a bool, hence the comparison here; numbers other
  // than 1 give false.
  return HostObject::Activity().CallWith<int32_t>("CheckPermission", request.arguments) == Granted;
}

Value GetIPAddress(const Request&) { return foundation::FindClientIp(Device::Instance().interfaces); }

// ---- Voice chat ----

Value InitVoiceCom(const Request& request) {
  // Nothing is started at the host here. The flag is what ExitVoiceCom checks before it calls
  // clearGotyeAPI.
  request.manager.hasInitVoice = true;
  LoggerHelper::Debug(foundation::DebugChannel("InitVoiceCom: "), request.manager.channel.managerName);
  return {};
}

Value ExitVoiceCom(const Request& request) {
  if (request.manager.hasInitVoice) {
    CallHost("clearGotyeAPI");
  } else {
    LoggerHelper::Debug("Has not init VoiceCom");
  }
  return {};
}

// Only the name of the status counts as a success, not its number.
Value CheckVoiceResult(const Request& request) {
  // Several rows of Table share this function, so the operation's name has to tell their lines
  // apart.
  const std::string_view name = request.operation.name, result = request.Text();
  if (result == GotyeStatusCode::Ok) {
    LoggerHelper::Info("{0}  = OK", name);
  } else {
    LoggerHelper::Debug("{0} Error Code = {1}  Means = {2}", name, result, GotyeStatusCode::Name(result));
  }
  return {};
}

struct OwnOperation {
  std::string_view name;
  Value (*run)(const Request& request);
};

// The lambdas state Value as their result because a function pointer needs exactly that type;
// without it they would return an int, a text or a bool.
constexpr OwnOperation Table[] = {
    {"get_PlatformSdkMgrType", [](const Request&) -> Value { return int32_t(PlatformSdkType::AndroidFn); }},
    {"GetChannelId", [](const Request&) -> Value { return std::string("1"); }},
    {"GetUserId", [](const Request& request) -> Value { return request.manager.UserID; }},
    {"HasGameSpirit", [](const Request&) -> Value { return true; }},
    {"get_RecommendedServerID", GetRecommendedServerId},
    {"Login", Login},
    {"SetLoginDataToSDK", SetLoginDataToSDK},
    {"ParsingJsonData", ParsingJsonData},
    {"OnSwitchAccount", OnSwitchAccount},
    {"SetupInfo", SetupInfo},
    {"Gift", Gift},
    {"ShowSDKLog", ShowSDKLog},
    {"InitWxID", InitWxID},
    {"ShareImage", ShareImage},
    {"OnSetupNotification", OnSetupNotification},
    {"CheckPermission", CheckPermission},
    {"GetIPAddress", GetIPAddress},
    {"InitVoiceCom", InitVoiceCom},
    {"ExitVoiceCom", ExitVoiceCom},
    {"GotyeLoginResult", CheckVoiceResult},
    {"GotyeLogoutResult", CheckVoiceResult},
    {"GotyeSendVoiceMessageCallback", CheckVoiceResult},
};
}  // namespace

std::optional<Value> DoOwnOperation(const Request& request) {
  const auto found = std::ranges::find(Table, request.operation.name, &OwnOperation::name);
  // A function that returns no value still gives a filled optional, which tells "done" from "not
  // an operation of this table".
  return found == std::end(Table) ? std::nullopt : std::optional(found->run(request));
}
}  // namespace sdk
