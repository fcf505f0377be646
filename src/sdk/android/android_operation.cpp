#include "sdk/android/android_operation.h"

#include "foundation/log/logger_helper.h"
#include "foundation/system/network_addresses.h"
#include "foundation/system/system_config.h"
#include "foundation/text/json_text.h"
#include "foundation/text/number_text.h"
#include "platform/data/json.h"
#include "sdk/android/gotye_status_code.h"

namespace sdk {
namespace {
using namespace platform;

void CallHost(std::string_view method) { HostObject::Activity().Call(method); }

bool IsLoggedIn(const Request& request) { return request.manager.Ask<bool>("get_IsLoginDone"); }

// ---- Login ----

Value Login(const Request& request) {
  LoggerHelper::Info("[AndroidSdk] Login Platform:{0}", IsLoggedIn(request) ? "[Has Login]" : "[Start]");
  CallHost("login");
  return {};
}

// Whoever has the response can play as that user, so no line may hold it.
Value SetLoginDataToSDK(const Request& request) {
  LoggerHelper::Info("[AndroidSdk] Login SetLoginDataToSDK");
  HostObject::Activity().CallWith("setLoginDataToSDK", request.arguments);
  request.manager.Ask("ParsingJsonData", request.Text());
  return {};
}

// Takes the user id out of {"content": {"data": {"userId": 7}}}.
Value ParsingJsonData(const Request& request) {
  platform::Value place = ParseJson(request.Text());
  for (const std::string_view key : {"content", "data", "userId"}) {
    const Map* members = place.GetIf<Map>();
    if (!members) throw Error("the login response has no object around \"{}\"", key);
    const platform::Value* member = members->Find(key);
    if (!member || member->IsNone()) {
      LoggerHelper::Info("[AndroidSdk] Login SetLoginDataToSDK :{0} is null", key);
      return {};
    }
    place = *member;
  }
  const auto* text = place.GetIf<std::string>();
  request.manager.UserID = text ? *text : foundation::JsonText(place);
  return {};
}

Value OnSwitchAccount(const Request& request) {
  const std::string_view method = IsLoggedIn(request) ? "switchUser" : "login";
  CallHost(method);
  LoggerHelper::Info("[OnSwitchAccount] OperResult:{0}", method);
  return {};
}

// Hands the result of a login to whoever waits for it.
Value SetupInfo(const Request& request) {
  AndroidSdkMgr& manager = request.manager;
  manager.WriteHostLog("AfterGetInfo");
  if (!manager.loginSuccessFunction) {
    manager.WriteHostLog("no loginsuccessfunction");
    return {};
  }
  LoggerHelper::Info("[AndroidSDK] Init [loginSuccessFunction]");
  const PlatformSdkMgr::Texts login = manager.channel.readLogin(manager);
  RunLogged("the callback of a login", [&] { manager.loginSuccessFunction(login); });
  return {};
}

Value GetRecommendedServerId(const Request&) {
  return foundation::ParseNumber<int32_t>(HostField{"targetServerId"}.ReadText());
}

// ---- The shop, and sharing ----

Value Gift(const Request& request) {
  if (request.manager.channel.hasGifts) CallHost("gift");
  return {};
}

// Here the caller names the host's method.
Value ShowSDKLog(const Request& request) { return HostCall{request.Text(), "UserID, roleId, ..."}(request); }

Value InitWxID(const Request&) {
  const std::string id = SystemConfig::GetValueInCfg("wxAppId");
  LoggerHelper::Info(id.empty() ? "Not Found wxAppId:{0}" : "wxAppId:{0}", id);
  if (!id.empty()) HostObject::Activity().Call("InitWXSdk", id);
  return {};
}

Value ShareImage(const Request& request) {
  if (request.Text().empty()) return {};
  return HostCall{"shareImage", "...", "[微信分享] 分享图片:{0}"}(request);
}

// ---- The device ----

Value OnSetupNotification(const Request& request) {
  request.manager.maxEnergyHandler();
  return {};
}

Value CheckPermission(const Request& request) {
  constexpr int32_t Granted = 1;
  return HostObject::Activity().CallWith<int32_t>("CheckPermission", request.arguments) == Granted;
}

Value GetIPAddress(const Request&) { return foundation::FindClientIp(Device::Instance().interfaces); }

// ---- Voice chat ----

Value InitVoiceCom(const Request& request) {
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
  const std::string_view name = request.operation.name, result = request.Text();
  if (result == GotyeStatusCode::Ok) {
    LoggerHelper::Info("{0}  = OK", name);
  } else {
    LoggerHelper::Debug("{0} Error Code = {1}  Means = {2}", name, result, GotyeStatusCode::Name(result));
  }
  return {};
}

// In the order of the operations' own table.
constexpr AndroidOperation Table[] = {
    {"get_PlatformSdkMgrType", [](const Request&) -> Value { return int32_t(PlatformSdkType::AndroidFn); }},
    {"ReInitSDK", HostCall{"reInitSDK"}},
    {"ExitSdk", HostCall{"exit", "", "[AndroidSDK] ShowExitDialog"}},
    {"get_PlatformName", HostField{"platformName"}},
    {"RestartGame", HostCall{"restartGame"}},
    {"GetSDKInitState", HostCall{"getSDKInitState"}},

    {"get_IsLoginUI", HostField{"bLoginUi"}},
    {"set_IsLoginUI", HostField{"bLoginUi"}},
    {"get_Uid", HostField{"uid"}},
    {"set_Uid", HostField{"uid"}},
    {"get_RecommendedServerID", GetRecommendedServerId},
    {"get_IsLoginDone", HostField{"isLoginDone"}},
    {"set_IsLoginDone", HostField{"isLoginDone"}},
    {"Login", Login},
    {"ParsingJsonData", ParsingJsonData},
    {"OnSwitchAccount", OnSwitchAccount},
    {"IsShowLoginFirst", HostFlag{"isShowLoginFirst", "IsShowLoginFirst:"}},
    {"IsGetUidFromServer", HostFlag{"isGetUidFromServer", "isGetUidFromServer:"}},
    {"IsHideSwitchAccount", HostFlag{"isHideSwitchAccount", "isHideSwitchAccount:"}},
    {"SetupInfo", SetupInfo},
    {"SetLoginDataToSDK", SetLoginDataToSDK},
    {"Logout", HostCall{"logout"}},
    {"GetUserId", [](const Request& request) -> Value { return request.manager.UserID; }},
    {"GetChannelId", [](const Request&) -> Value { return std::string("1"); }},
    {"GetGameId", HostField{"gameId"}},
    {"GetAppId", HostField{"appId"}},

    {"BuyMarkt", HostCall{"charge"}},
    {"Gift", Gift},
    {"OnShowGameSpirit", HostCall{"showGameSpirit", ""}},
    {"HasGameSpirit", [](const Request&) -> Value { return true; }},
    {"IsShowGameSpiritButton", HostCall{"isShowGameSpiritButton"}},
    {"IsShowSvipButton", HostCall{"isShowSvipButton"}},
    {"ShowSvipWindow", HostCall{"showSvipWindow"}},

    {"Log", HostCall{"showLog"}},
    {"LoginGameLog", HostCall{"logLoginFinish", "Uid"}},
    {"IsLoginGameLog", HostFlag{"isLoginGameLog", "isLoginGameLog:"}},
    {"PrintLogInfo", LogLine{"[SDK]{0}"}},
    {"CreateRoleLog", HostCall{"logCreateRole", "UserID, ..."}},
    {"ShowSDKLog", ShowSDKLog},
    {"onBuyItemLog", HostCall{"onBuyItem", "UserID, roleId, ..."}},
    {"RoleLevelLog", HostCall{"logRoleLevel"}},
    {"EnterGameLog", HostCall{"logEnterGame", "roleId, roleName, roleLevel, serverId, serverName"}},
    {"SelectServerLog", HostCall{"logSelectServer"}},

    {"InitWxID", InitWxID},
    {"ShareImage", ShareImage},
    {"ShareLink", HostCall{"shareLink"}},
    {"GetShareUrl", HostCall{"getShareUrl", "..., ShareImagePath",
                             "获取分享链接uid:{0},dbid:{1},roleName:{2},roleLevel:{3},serverId:{4},"
                             "serverName:{5},callbackInfo:{6}"}},
    {"GetLocality", HostCall{"getLocality"}},
    {"GetSubLocality", HostCall{"getSubLocality"}},
    {"GetThoroughfare", HostCall{"getThoroughfare"}},

    {"StartPushService",
     HostCall{"startPushService", "...", "[{3}] StartPushService gameVersion:{0},uid:{1},family:{2}"}},
    {"StopPushService", HostCall{"stopPushService", "", "[{0}] StopPushService"}},
    {"AddNotificationRecord", HostCall{"addRecord", "...", "", "[SDK] addRecord tag:{0}"}},
    {"CancelNotificationRecord",
     HostCall{"cancelRecord", "...", "", "[SDK] CancelNotificationRecord tag:{0}"}},
    {"SetupNotificationData",
     HostCall{"setupDailyNotification", "...", "", "[SDK]setupDailyNotification [OK]"}},
    {"OnSetupNotification", OnSetupNotification},
    {"addNotification",
     HostCall{"addNotification", "long needTime", "", "[SDK] addNotification needTime:{0}"}},

    {"ShowUserCenterForCW", HostCall{"ShowUserCenterForCW"}},
    {"GotoGameCenter", HostCall{"gotoGameCenter"}},
    {"SetNetwork", HostCall{"gotoNetworkSetting"}},
    {"ShowFloatBar", HostCall{"showFloatBar", "", "", "[SDK] 显示平台小助手"}},
    {"HideFloatBar", HostCall{"hideFloatBar", "", "", "[SDK] 隐藏平台小助手"}},

    {"CheckPermission", CheckPermission},
    {"GetDeviceInfo", HostField{"deviceInfo"}},
    {"Shake", HostCall{"Shake"}},
    {"StopShake", HostCall{"StopShake"}},
    {"GetProxyIp", HostCall{"getProxyIp", "..., ActualserverInfo"}},
    {"get_PackageName", HostCall{"getPackageName"}},
    {"GetIPAddress", GetIPAddress},
    {"GetBattery", HostCall{"GetBattery"}},
    {"SetScreenLight", HostCall{"SetLight"}},
    {"GetCutoutScreen", HostCall{"initCutout"}},

    {"IsUsLeBian", HostCall{"IsUsLeBian"}},
    {"DownloadFullRes", HostCall{"downloadFullRes"}},
    {"TwiceLoad", HostCall{"twiceLoad"}},
    {"GetResCachePath", HostCall{"getResCachePath"}},
    {"QueryUpdate", HostCall{"queryUpdate"}},
    {"GetHostPackageInfo", HostCall{"getHostPackageInfo"}},
    {"AfterUpdate", HostCall{"afterUpdate"}},

    {"InitVoiceCom", InitVoiceCom},
    {"ExitVoiceCom", ExitVoiceCom},
    {"GotyeStartTalkTo", HostCall{"StartToRecordVoice", "...", "[VoiceManager] GotyeStartTalkTo = {0}"}},
    {"GotyeStopTalk", HostCall{"StopRecordVoice", "", "[VoiceManager] GotyeStopTalk  "}},
    {"GotyeSendVoiceMessage",
     HostCall{"gotyeSendVoiceMessage", "...", "[VoiceManager] GotyeSendVoiceMessage = {0}"}},
    {"GotyePlayVoiceMessage",
     HostCall{"PlayMusic", "senderName", "[VoiceManager] GotyePlayVoiceMessage = {0}   msgID = {1}"}},
    {"GotyeLoginResult", CheckVoiceResult},
    {"GotyeLogoutResult", CheckVoiceResult},
    {"GotyeStartTalkToCallback", LogLine{"[VoiceManager] GotyeStartTalkToCallback = "}},
    {"GotyeStopTalkCallback", LogLine{"[VoiceManager] Stop Talk Callback = {0}"}},
    {"GotyeSendVoiceMessageCallback", CheckVoiceResult},

    {"TakePhotoFromSDCard", HostCall{"TakePhoto", "'takeSave', ..."}},
    {"TakePhotoFromCamera", HostCall{"TakePhoto", "'takePhoto', ..."}},
};
}  // namespace

const AndroidOperation* AndroidOperation::Find(std::string_view name) {
  const auto found = std::ranges::find(Table, name, &AndroidOperation::name);
  return found == std::end(Table) ? nullptr : found;
}

Value AndroidOperation::Run(const Request& request) const {
  return std::visit([&](const auto& way) { return way(request); }, way);
}
}  // namespace sdk
