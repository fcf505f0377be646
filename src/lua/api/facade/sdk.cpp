#include "foundation/log/logger_helper.h"
#include "lua/api/facade/lua_facade.h"
#include "platform/script/binding.h"
#include "sdk/script_call.h"

// Login, payments, reports and whatever else scripts ask of the platform's SDK. Without a manager each of
// these raises.
namespace lua_api {
namespace {
using namespace platform;
using Manager = PlatformSdkMgr;

// What scripts ask for by the operation's own name, or by another.
struct Forwarded {
  constexpr Forwarded(std::string_view name) : Forwarded(name, name) {}
  constexpr Forwarded(std::string_view name, std::string_view operation) : name(name), operation(operation) {}

  std::string_view name, operation;
};

constexpr Forwarded Table[] = {
    {"CheckPermission"},
    {"LoginOutSDK"},
    {"Logout"},
    {"ReInitSDK"},
    {"GetSDKInitState"},
    {"RestartGame"},
    {"OnServerCloseLogin", "ParsingJsonData"},

    {"GetChannelId"},
    {"GetGameId"},
    {"GetAppId"},
    {"GetUserId"},
    {"GetIPAddress"},
    {"GetCutout", "GetCutoutScreen"},
    {"HasGameSpirit"},
    {"IsShowGameSpiritButton"},
    {"IsShowSvipButton"},
    {"IsUsLeBian"},
    {"Android_GetResCachePath", "GetResCachePath"},
    {"Android_AfterUpdate", "AfterUpdate"},
    {"IOS_GetCurrentLBVercode", "GetCurrentLBVercode"},
    {"IOS_IsSplitPackage", "IsSplitPackage"},
    {"IOS_IsDownloadFinished", "IsDownloadFinished"},
    {"IOS_BackgroundDownloadProgress", "BackgroundDownloadProgress"},
    {"IOS_GetTotalSize", "GetTotalSize"},
    {"IOS_GetCurrentDlSize", "GetCurrentDlSize"},

    {"ShowSDKLog"},
    {"onBuyItemLog"},
    {"BuyMarkt"},
    {"BuyMarkt2"},
    {"RoleLevelLog"},
    {"ShowGameSpirit", "OnShowGameSpirit"},
    {"ShowSvipWindow"},
    {"OnEnterShop"},
    {"Gift"},
    {"DownloadFullRes"},
    {"QueryUpdate"},
    {"Android_TwiceLoad", "TwiceLoad"},
    {"Android_GetHostPackageInfo", "GetHostPackageInfo"},
    {"SetScreenLight"},
};

// The script gets as many of the texts as there are, up to four: on Android channel, user id, product code
// and token.
void LoginSDK(const LuaFunctionRef& loginSuccess, const ScriptCallback& loginResultCB) {
  const auto tell = [loginSuccess](const Manager::Texts& texts) {
    constexpr size_t Most = 4;
    Tail arguments;
    for (size_t i = 0; i < std::min(texts.size(), Most); ++i) arguments.push_back(texts[i]);
    CallLuaFunction(loginSuccess, arguments);
  };
  Manager::Instance()->Login(Action<const Manager::Texts&>::Unowned(tell), loginResultCB);
}

void OnLoginRspSDK(std::string_view jsonData, const ScriptCallback& loginResultCB) {
  LoggerHelper::Info("[AndroidSdk] Login OnLoginRspSDK");  // the data holds the login
  Manager::Instance()->SetLoginDataToSDK(jsonData, loginResultCB);
}

void SetSwitchAccountCB(const ScriptCallback& switchAccountCB) {
  LoggerHelper::Info("[AndroidSdk] Login SetSwitchAccountCB ");
  Manager::Instance()->SetSwitchAccountCB(switchAccountCB);
}

// The one callback that hears of every answer.
void SetOnCheckPermissionSucessCB(const Action<std::string_view>& checkPermissionCB) {
  LoggerHelper::Info("[AndroidSdk] SetOnCheckPermissionSucessCB ");
  Manager::Instance()->SetOnCheckPermissionSucessCB(checkPermissionCB);
}
}  // namespace

void AddSdk(FacadeRows& rows) {
  for (const Forwarded& row : Table) {
    const auto call = [&operation = sdk::Operation::Get(row.operation)](const Tail& given) {
      return sdk::CallForScript(*Manager::Instance(), operation, given);
    };
    rows.Method(row.name, call);
  }
  rows.Method("LoginSDK", &LoginSDK)
      .Method("OnLoginRspSDK", &OnLoginRspSDK)
      .Method("SetSwitchAccountCB", &SetSwitchAccountCB)
      .Method("SetOnCheckPermissionSucessCB", &SetOnCheckPermissionSucessCB);
}
}  // namespace lua_api
