/*
 * Lists every operation that can be asked of the SDK, with its parameters, the type of its result
 * and what a build without an SDK does. Operation::Get finds a row by name, and
 * `PlatformSdkMgr::Call` then runs the row's function or, if it has none, returns the fixed
 * answer. ResultType derives the result's type from that answer, and the Android code relies on it
 * when it asks the host. The functions above the table cover the rows that need the manager's
 * state, a handler or the application.
 */
#include "sdk/operation.h"

#include "foundation/text/a10001.h"
#include "platform/core/application.h"
#include "sdk/platform_sdk_mgr.h"

namespace sdk {
namespace {
using Manager = PlatformSdkMgr;

// This text is a std::string made at run time and can't stand in the constexpr table, so
// GetChannelId fetches it.
struct SdkNames : foundation::Names<SdkNames> {
  const std::string ChannelWithoutSdk = Text(436);
};

// ---- What builds without an SDK do ----

Value GetChannelId(Manager&, const Values&) { return SdkNames::Instance().ChannelWithoutSdk; }

// A uid that was never set gives no value instead of "". Ask<std::string> makes both an empty
// text.
Value GetUid(Manager& manager, const Values&) { return manager.uid ? Value(*manager.uid) : Value(); }

Value SetUid(Manager& manager, const Values& arguments) {
  // An argument without a text clears the uid, so GetUid has no value afterwards.
  const auto* text = std::get_if<std::string>(&arguments[0]);
  manager.uid = text ? std::optional(*text) : std::nullopt;
  return {};
}

Value SetLoginDone(Manager& manager, const Values& arguments) {
  // std::get raises if the argument is not a bool, which "bool value" in the row promises.
  manager.m_isLoginDone = std::get<bool>(arguments[0]);
  return {};
}

// No host is there to show an exit dialog, so the request goes straight to the handler that
// scripts set, without a text.
Value Exit(Manager& manager, const Values&) {
  manager.sdkTipHandler(0, true, std::nullopt);
  return {};
}

// Without an SDK nobody can start the game again.
Value Quit(Manager&, const Values&) {
  platform::Application::Quit();
  return {};
}

// These nine names are joined to the literals beside them by the compiler, so the commas around
// ROLE in a row matter. The order counts too, since callers pass arguments by position.
#define ROLE "roleId, roleName, roleLevel, vipLevel, serverId, serverName, diamond, guildName, createTime"
// Has 18 names, as many as Parameters can hold, and onBuyItemLog reaches 18 as well. One more
// would make items.at fail during constant evaluation, which stops the build.
#define ORDER                                                                                              \
  "orderId, roleId, roleName, roleLevel, vipLevel, serverId, serverName, shopMoney, shopCount, shopName, " \
  "shopType, shopId, shopDes, shopRate, guildName, createTime, roleMoney, shopCallbackUrl"

// The columns are name, parameters, answer and function. The answer is needed even beside a
// function, because its kind declares the result: "" makes get_Uid a text although GetUid supplies
// it, and a row without one gives nothing on any platform. The Android rows refer to parameters by
// name, so renaming roleId in EnterGameLog would make Arrange look for a fact of that name and
// raise. Names have to be unique, as a search stops at the first match.
constexpr Operation Table[] = {
    {"get_PlatformSdkMgrType", "", static_cast<int32_t>(PlatformSdkType::None)},
    {"ReInitSDK"},
    {"ExitSdk", "", {}, Exit},
    {"get_PlatformName", "", ""},
    {"RestartGame", "", {}, Quit},
    {"GetSDKInitState", "", 1},

    // Login and account. `PlatformSdkMgr` keeps the callbacks.
    {"get_IsLoginUI", "", true},
    {"set_IsLoginUI", "bool value"},
    {"get_Uid", "", "", GetUid},
    {"set_Uid", "value", {}, SetUid},
    {"get_RecommendedServerID", "", 0},
    {"get_IsLoginDone", "", false},
    {"set_IsLoginDone", "bool value", {}, SetLoginDone},
    {"Login"},
    {"ParsingJsonData", "jsonData"},
    {"CleanLocalData"},
    {"OnSwitchAccount"},
    {"IsShowLoginFirst", "", false},
    {"IsGetUidFromServer", "", false},
    {"IsHideSwitchAccount", "", false},
    {"SetupInfo"},
    {"SetLoginDataToSDK", "jsonData"},
    {"Logout"},
    {"GetUserId", "", ""},
    {"GetChannelId", "", "", GetChannelId},
    {"GetGameId", "", ""},
    {"GetAppId", "", ""},
    {"LoginOutSDK"},

    // Payment orders and the shop.
    {"BuyMarkt", ORDER},
    {"BuyMarkt2", ORDER},
    {"Gift"},
    {"OnEnterShop"},
    {"OnShowGameSpirit",
     "roleid, rolename, roleLevel, viplevel, serverid, serverName, diamond, guildname, createTime"},
    {"HasGameSpirit", "", false},
    {"IsShowGameSpiritButton", "", false},
    {"IsShowSvipButton", "", false},
    {"ShowSvipWindow"},

    // Reports, and the host's log.
    {"Log", "msg"},
    {"LoginGameLog"},
    {"IsLoginGameLog", "", false},
    {"PrintLogInfo", "msg"},
    {"CreateRoleLog", ROLE},
    {"ShowSDKLog", "functionName, " ROLE ", professionid, guildDbid, pos, guidePos, rolePower, friendList"},
    {"onBuyItemLog", "functionName, " ROLE ", itemPrice, itemAction, itemCount, itemName, itemDes, "
                     "bool isPayFromCharge, bool isGain, bool bind"},
    {"RoleLevelLog", "roleLevel, serverId"},
    {"EnterGameLog", "serverId, roleName, roleId, roleLevel, serverName"},
    {"SelectServerLog", "roleLevel, serverId, serverName"},

    // Sharing, and where the player is.
    {"InitWxID"},
    {"ShareImage", "url"},
    {"ShareLink", "title, desc, link"},
    {"GetShareUrl", "uid, dbid, roleName, roleLevel, serverId, serverName, callbackInfo"},
    {"GetLocality"},
    {"GetSubLocality"},
    {"GetThoroughfare"},

    // Notifications.
    {"StartPushService", "gameVersion, uid, family"},
    {"StopPushService"},
    {"AddNotificationRecord", "int tag"},
    {"CancelNotificationRecord", "int tag"},
    {"SetupNotificationData", "id, time, date, type, tag, title, titleBanner, content, int isAdd"},
    {"OnSetupNotification"},
    {"addNotification", "int needTime"},

    // The SDK's own pages.
    {"ShowUserCenterForCW"},
    {"GotoGameCenter"},
    {"OpenForum"},
    {"SetNetwork"},
    {"ShowFloatBar"},
    {"HideFloatBar"},

    // The device.
    {"CheckPermission", "permission", true},
    {"GetDeviceInfo", "", NoTexts()},
    {"Shake", "long milliseconds"},
    {"StopShake"},
    {"GetProxyIp", "baseIP, int basePort", ""},
    {"get_PackageName", "", ""},
    {"set_PackageName", "value"},
    {"GetIPAddress", "", ""},
    {"GetBattery", "", 0},
    {"GetIOSGameVersion", "", ""},
    {"GetIOSDeviceUUId", "", ""},
    {"SetScreenLight", "int brightness"},
    {"GetCutoutScreen", "", 0},

    // Updates of program and resources by the host.
    {"IsUsLeBian", "", false},
    {"DownloadFullRes"},
    {"TwiceLoad"},
    {"GetResCachePath", "", ""},
    {"QueryUpdate", "tag"},
    {"GetCurrentLBVercode", "", -1},
    {"GetHostPackageInfo"},
    {"AfterUpdate", "", true},
    {"IsSplitPackage", "", false},
    {"IsDownloadFinished", "", true},
    {"BackgroundDownloadProgress", "", -1},
    {"GetTotalSize", "", -1},
    {"GetCurrentDlSize", "", -1},

    // Voice chat.
    {"InitVoiceCom", "roleName"},
    {"ExitVoiceCom"},
    {"GotyeStartTalkTo", "tarName"},
    {"GotyeStopTalk"},
    {"GotyeSendVoiceMessage", "int isOk"},
    {"GotyePlayVoiceMessage", "senderName, msgID"},
    {"GotyeLoginResult", "errCode"},
    {"GotyeLogoutResult", "errCode"},
    {"GotyeStartTalkToCallback"},
    {"GotyeStopTalkCallback", "msgStr"},
    {"GotyeReceiveMessageCallback", "resultStr"},
    {"GotyeSendVoiceMessageCallback", "result"},
    {"GotyeVoicePlayCallback", "result"},
    {"GotyeVoicePlayStartCallback"},
    {"GotyeVoicePlayingCallback", "tStr"},
    {"GotyeVoicePlayEndCallback"},

    // Photos.
    {"TakePhotoFromSDCard", "path, filename, cropSize"},
    {"TakePhotoFromCamera", "path, filename, cropSize"},
};
#undef ROLE
#undef ORDER
}  // namespace

// The span views a constant table that lives as long as the program, so it can be kept.
std::span<const Operation> Operation::All() { return Table; }

// Compares letter for letter, so "onBuyItemLog" is found and "OnBuyItemLog" raises. The reference
// is to a row of the constant table and stays valid, which a Request relies on when it stores it.
const Operation& Operation::Get(std::string_view name) {
  const auto found = std::ranges::find(Table, name, &Operation::name);
  if (found == std::end(Table)) throw platform::Error("the SDK has no operation {}", name);
  return *found;
}

Type Operation::ResultType() const {
  // Stands in the order of the alternatives of Operation::Answer and has to change with them. The
  // index can't simply be cast to Type: a text answer has index 3, which in Type is Long, while
  // Text is 4. Long is left out because no answer is of that type.
  constexpr Type Types[] = {Type::Nothing, Type::Bool, Type::Int, Type::Text, Type::Texts};
  return Types[answer.index()];
}
}  // namespace sdk
