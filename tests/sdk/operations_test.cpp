/*
 * Runs one table of Lua calls against the SDK managers and compares what the script gets back,
 * what the Android host is asked and what the log says. The table is walked with the base manager
 * and with two Android ones, and a last test checks that the registered operations occur in it.
 * One manager serves for a whole walk, so rows can depend on those above them: on Android the
 * ParsingJsonData row brings in user 90071, which GetUserId and the log rows further down expect.
 * Rows with a facade name are asked again through `LuaFacade` and must answer the same.
 */
#include <fmt/ranges.h>

#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "platform/core/application.h"
#include "platform/files/folders.h"
#include "sdk/operation.h"
#include "sdk/sdk_test.h"

namespace {
using namespace platform;
using foundation::ReplaceAll;
using testing::HasSubstr;

// Answers are compared as `Ask` renders them: strings carry no quotes, and a call that returns
// nothing looks like one that returns an empty string. A nil does show, as in the base's answer
// for sdk.Uid.
struct Case {
  std::string_view call;         // of a script
  // Has to stay empty if the call has no parenthesis, because `OnFacade` cuts the arguments out
  // from there.
  std::string_view facade;       // the name that `LuaFacade` has for it, if any
  std::string_view base;         // the answer without an SDK
  // The calls in their order, joined by "; " as `TakeHostCalls` does it. The comparison is exact,
  // so an empty text demands that the host is not asked at all.
  std::string_view host;         // what an Android manager asks of the host
  // A row that leaves this out still demands an empty answer; it doesn't skip the check.
  std::string_view answer = "";  // on Android
  // Only has to occur somewhere in what was logged, so an empty text accepts whatever the log
  // holds.
  std::string_view line = "";    // in the game's log there
};

// These are macros because the compiler joins only literals that stand side by side. A_TO_O
// continues A_TO_I to fifteen quoted letters, which is how a host call shows the arguments from
// `letters(15)`.
#define A_TO_I R"("a", "b", "c", "d", "e", "f", "g", "h", "i")"
#define A_TO_O A_TO_I R"(, "j", "k", "l", "m", "n", "o")"

// clang-format off
const Case Cases[] = {
    {"sdk.PlatformSdkMgrType", "", "0", "", "1"},
    {"sdk:ReInitSDK()", "ReInitSDK", "", "reInitSDK()"},
    {"sdk:ExitSdk()", "", "", "exit()", "", "[AndroidSDK] ShowExitDialog"},
    {"sdk.PlatformName", "", "", "", "stand-in"},
    {"sdk:RestartGame()", "RestartGame", "", "restartGame()"},
    {"sdk:GetSDKInitState()", "GetSDKInitState", "1", "getSDKInitState()", "2"},

    {"sdk.IsLoginUI", "", "true", "", "true"},
    {"write('IsLoginUI', false)", "", "true", "", "false"},
    {"sdk.Uid", "", "nil", "", ""},
    {"write('Uid', 'u7')", "", "u7", "", "u7"},
    {"sdk.RecommendedServerID", "", "0", "", "12"},
    {"sdk.IsLoginDone", "", "false", "", "false"},
    {"write('IsLoginDone', true)", "", "false", "", "true"},
    {"sdk:Login(nil, nil)", "", "", "login()", "", "[AndroidSdk] Login Platform:[Has Login]"},
    {R"(sdk:ParsingJsonData('{"content": {"data": {"userId": 90071}}}'))", "OnServerCloseLogin", "", ""},
    {"sdk:CleanLocalData()", "", "", ""},
    {"sdk:OnSwitchAccount()", "", "", "switchUser()", "", "[OnSwitchAccount] OperResult:switchUser"},
    {"sdk:IsShowLoginFirst()", "", "false", "", "true", "IsShowLoginFirst:True"},
    {"sdk:IsGetUidFromServer()", "", "false", "", "true", "isGetUidFromServer:True"},
    {"sdk:IsHideSwitchAccount()", "", "false", "", "true", "isHideSwitchAccount:True"},
    {"sdk:SetupInfo()", "", "", R"(showLog("AfterGetInfo"); showLog("no loginsuccessfunction"))"},
    {"sdk:SetLoginDataToSDK('{}', nil)", "", "", R"(setLoginDataToSDK("{}"))", "", ":content is null"},
    {"sdk:Logout()", "Logout", "", "logout()"},
    {"sdk:GetUserId()", "GetUserId", "", "", "90071"},
    {"sdk:GetChannelId()", "GetChannelId", "0", "", "1"},
    {"sdk:GetGameId()", "GetGameId", "", "", "31"},
    {"sdk:GetAppId()", "GetAppId", "", "", "7"},
    {"sdk:LoginOutSDK()", "LoginOutSDK", "", ""},

    {"sdk:BuyMarkt(letters(18))", "BuyMarkt", "", "charge(" A_TO_O R"(, "p", "q", "r"))"},
    {"sdk:BuyMarkt2(letters(18))", "BuyMarkt2", "", ""},
    {"sdk:Gift()", "Gift", "", "gift()"},
    {"sdk:OnEnterShop()", "OnEnterShop", "", ""},
    {"sdk:OnShowGameSpirit(letters(9))", "ShowGameSpirit", "", "showGameSpirit()"},
    {"sdk:HasGameSpirit()", "HasGameSpirit", "false", "", "true"},
    {"sdk:IsShowGameSpiritButton()", "IsShowGameSpiritButton", "false", "isShowGameSpiritButton()", "true"},
    {"sdk:IsShowSvipButton()", "IsShowSvipButton", "false", "isShowSvipButton()", "true"},
    {"sdk:ShowSvipWindow()", "ShowSvipWindow", "", "showSvipWindow()"},

    {"sdk:Log('a {0}')", "", "", R"(showLog("a {0}"))"},
    {"sdk:LoginGameLog()", "", "", R"(logLoginFinish("u-70031"))"},
    {"sdk:IsLoginGameLog()", "", "false", "", "true", "isLoginGameLog:True"},
    {"sdk:PrintLogInfo('a {0}')", "", "", "", "", "[SDK]a {0}"},
    {"sdk:CreateRoleLog(letters(9))", "", "", R"(logCreateRole("90071", )" A_TO_I ")"},
    {"sdk:ShowSDKLog('logAny', letters(15))", "ShowSDKLog", "", R"(logAny("90071", )" A_TO_O ")"},
    {"sdk:onBuyItemLog('logAny', letters(14, true, false, true))", "onBuyItemLog", "",
     R"(onBuyItem("90071", )" A_TO_I R"(, "j", "k", "l", "m", "n", true, false, true))"},
    {"sdk:RoleLevelLog(letters(2))", "RoleLevelLog", "", R"(logRoleLevel("a", "b"))"},
    {"sdk:EnterGameLog('server', 'name', 'id', 'level', 'serverName')", "", "",
     R"(logEnterGame("id", "name", "level", "server", "serverName"))"},
    {"sdk:SelectServerLog(letters(3))", "", "", R"(logSelectServer("a", "b", "c"))"},

    {"sdk:InitWxID()", "", "", R"(InitWXSdk("wx31"))", "", "wxAppId:wx31"},
    {"sdk:ShareImage('a.png')", "", "", R"(shareImage("a.png"))", "", "[微信分享] 分享图片:a.png"},
    {"sdk:ShareImage('')", "", "", ""},
    {"sdk:ShareImage(nil)", "", "", ""},
    {"sdk:ShareLink(letters(3))", "", "", R"(shareLink("a", "b", "c"))"},
    {"sdk:GetShareUrl(letters(7))", "", "",
     R"(getShareUrl("a", "b", "c", "d", "e", "f", "g", "@data/ewm.png"))", "",
     "获取分享链接uid:a,dbid:b,roleName:c,roleLevel:d,serverId:e,serverName:f,callbackInfo:g"},
    {"sdk:GetLocality()", "", "", "getLocality()"},
    {"sdk:GetSubLocality()", "", "", "getSubLocality()"},
    {"sdk:GetThoroughfare()", "", "", "getThoroughfare()"},

    {"sdk:StartPushService(letters(3))", "", "", R"(startPushService("a", "b", "c"))", "",
     "[AndroidSdkMgr] StartPushService gameVersion:a,uid:b,family:c"},
    {"sdk:StopPushService()", "", "", "stopPushService()", "", "[AndroidSdkMgr] StopPushService"},
    {"sdk:AddNotificationRecord(3)", "", "", "addRecord(3)", "", "[SDK] addRecord tag:3"},
    {"sdk:CancelNotificationRecord(3)", "", "", "cancelRecord(3)", "", "[SDK] CancelNotificationRecord tag:3"},
    {"sdk:SetupNotificationData(letters(8, 1))", "", "",
     R"(setupDailyNotification("a", "b", "c", "d", "e", "f", "g", "h", 1))", "",
     "[SDK]setupDailyNotification [OK]"},
    {"sdk:OnSetupNotification()", "", "", ""},
    {"sdk:addNotification(-5)", "", "", "addNotification(-5L)", "", "[SDK] addNotification needTime:-5"},

    {"sdk:ShowUserCenterForCW()", "", "", "ShowUserCenterForCW()"},
    {"sdk:GotoGameCenter()", "", "", "gotoGameCenter()"},
    {"sdk:OpenForum()", "", "", ""},
    {"sdk:SetNetwork()", "", "", "gotoNetworkSetting()"},
    {"sdk:ShowFloatBar()", "", "", "showFloatBar()", "", "[SDK] 显示平台小助手"},
    {"sdk:HideFloatBar()", "", "", "hideFloatBar()", "", "[SDK] 隐藏平台小助手"},

    {"sdk:CheckPermission('camera')", "CheckPermission", "true", R"(CheckPermission("camera"))", "true"},
    {"table.concat(sdk:GetDeviceInfo() or {'none'}, '+')", "", "none", "", "Headless phone+Android 9"},
    {"sdk:Shake(120)", "", "", "Shake(120L)"},
    {"sdk:StopShake()", "", "", "StopShake()"},
    {"sdk:GetProxyIp('a', 80)", "", "", R"(getProxyIp("a", 80, "server 3"))", "192.0.2.20"},
    {"sdk.PackageName", "", "", "getPackageName()", "com.example.vorn"},
    {"write('PackageName', 'b')", "", "", "getPackageName()", "com.example.vorn"},
    {"sdk:GetIPAddress()", "GetIPAddress", "", "", "192.0.2.10"},
    {"sdk:GetBattery()", "", "0", "GetBattery()", "87"},
    {"sdk:GetIOSGameVersion()", "", "", "", ""},
    {"sdk:GetIOSDeviceUUId()", "", "", "", ""},
    {"sdk:SetScreenLight(40.9)", "SetScreenLight", "", "SetLight(40)"},
    {"sdk:GetCutoutScreen()", "GetCutout", "0", "initCutout()", "64"},

    {"sdk:IsUsLeBian()", "IsUsLeBian", "false", "IsUsLeBian()", "false"},
    {"sdk:DownloadFullRes()", "DownloadFullRes", "", "downloadFullRes()"},
    {"sdk:TwiceLoad()", "Android_TwiceLoad", "", "twiceLoad()"},
    {"sdk:GetResCachePath()", "Android_GetResCachePath", "", "getResCachePath()", "/data/cache"},
    {"sdk:QueryUpdate('a')", "QueryUpdate", "", R"(queryUpdate("a"))"},
    {"sdk:GetCurrentLBVercode()", "IOS_GetCurrentLBVercode", "-1", "", "-1"},
    {"sdk:GetHostPackageInfo()", "Android_GetHostPackageInfo", "", "getHostPackageInfo()"},
    {"sdk:AfterUpdate()", "Android_AfterUpdate", "true", "afterUpdate()", "true"},
    {"sdk:IsSplitPackage()", "IOS_IsSplitPackage", "false", "", "false"},
    {"sdk:IsDownloadFinished()", "IOS_IsDownloadFinished", "true", "", "true"},
    {"sdk:BackgroundDownloadProgress()", "IOS_BackgroundDownloadProgress", "-1", "", "-1"},
    {"sdk:GetTotalSize()", "IOS_GetTotalSize", "-1", "", "-1"},
    {"sdk:GetCurrentDlSize()", "IOS_GetCurrentDlSize", "-1", "", "-1"},

    {"sdk:ExitVoiceCom()", "", "", "", "", "Has not init VoiceCom"},
    {"sdk:InitVoiceCom('a')", "", "", "", "", "AndroidSdkMgr"},
    {"sdk:ExitVoiceCom()", "", "", "clearGotyeAPI()"},
    {"sdk:GotyeStartTalkTo('a')", "", "", R"(StartToRecordVoice("a"))", "", "[VoiceManager] GotyeStartTalkTo = a"},
    {"sdk:GotyeStopTalk()", "", "", "StopRecordVoice()", "", "[VoiceManager] GotyeStopTalk  "},
    {"sdk:GotyeSendVoiceMessage(1)", "", "", "gotyeSendVoiceMessage(1)", "",
     "[VoiceManager] GotyeSendVoiceMessage = 1"},
    {"sdk:GotyePlayVoiceMessage('a', 'b')", "", "", R"(PlayMusic("a"))", "",
     "[VoiceManager] GotyePlayVoiceMessage = a   msgID = b"},
    {"sdk:GotyeLoginResult('STATUS_OK')", "", "", "", "", "GotyeLoginResult  = OK"},
    {"sdk:GotyeLogoutResult('302')", "", "", "", "",
     "GotyeLogoutResult Error Code = 302  Means = STATUS_LOGIN_FAILED"},
    {"sdk:GotyeSendVoiceMessageCallback('0')", "", "", "", "", "Error Code = 0  Means = STATUS_OK"},
    {"sdk:GotyeStartTalkToCallback()", "", "", "", "", "[VoiceManager] GotyeStartTalkToCallback = "},
    {"sdk:GotyeStopTalkCallback('a')", "", "", "", "", "[VoiceManager] Stop Talk Callback = a"},
    {"sdk:GotyeReceiveMessageCallback('a')", "", "", ""},
    {"sdk:GotyeVoicePlayCallback('a')", "", "", ""},
    {"sdk:GotyeVoicePlayStartCallback()", "", "", ""},
    {"sdk:GotyeVoicePlayingCallback('a')", "", "", ""},
    {"sdk:GotyeVoicePlayEndCallback()", "", "", ""},

    {"sdk:TakePhotoFromSDCard(letters(3))", "", "", R"(TakePhoto("takeSave", "a", "b", "c"))"},
    {"sdk:TakePhotoFromCamera(letters(3))", "", "", R"(TakePhoto("takePhoto", "a", "b", "c"))"},
};
// clang-format on
#undef A_TO_I
#undef A_TO_O

// `letters` builds its list from character codes, 96 + 1 being "a", and appends the extra
// arguments, so that letters(14, true, false, true) hands over 17 values. `write` reads the
// property back after setting it, which shows setters that don't take: for the base, writing false
// to IsLoginUI still gives true.
constexpr std::string_view Helpers = R"(
  -- letters(3, true) is 'a', 'b', 'c', true
  function letters(count, ...)
    local list = {}
    for i = 1, count do list[i] = string.char(96 + i) end
    for i = 1, select('#', ...) do list[count + i] = select(i, ...) end
    return unpack(list)
  end
  function write(property, value)
    sdk[property] = value
    return sdk[property]
  end
)";

// The base class has started Lua by the time this constructor runs, so the helpers can be defined
// at once and outlast a change of manager.
struct SdkOperations : test::SdkTest {
  SdkOperations() {
    Do(Helpers);
    // InitWxID takes its id from this setting; its row expects "wx31" both in the host call and in
    // the log.
    SystemConfig::Instance().CfgNodeData.Set("wxAppId", "wx31");
  }

  // Answers that differ from those of the base.
  static void Begin(std::string_view manager) {
    // Has to come first: it puts up the new phone and sets the global `sdk`, which the last
    // statement here writes to.
    Use(manager);
    HostRecorder& host = HostRecorder::Instance();
    // The base answers false to the four questions behind these flags, so a true in the Android
    // walk shows that the host's config was read.
    for (const char* flag :
         {"isShowLoginFirst", "isGetUidFromServer", "isLoginGameLog", "isHideSwitchAccount"})
      host.SetField(standin::SdkHost::Config, flag, true);
    // Comes back as RecommendedServerID, for which the base has 0.
    host.SetField(standin::SdkHost::Config, "targetServerId", std::string("12"));
    // The base says 1 here, so 2 can be told from a default.
    host.Answer(HostRecorder::Activity, "getSDKInitState", 2);
    host.Answer(HostRecorder::Activity, "initCutout", 64);
    // The host answers with a number, and the script gets it as true.
    host.Answer(HostRecorder::Activity, "CheckPermission", 1);
    // GetProxyIp passes this on by itself: the script gives "a" and 80, and the host is asked
    // getProxyIp("a", 80, "server 3").
    Do("sdk.ActualserverInfo = 'server 3'");
  }
};

// Keeps the arguments and replaces what stands before them: "sdk:GetCutoutScreen()" with the
// facade name GetCutout becomes "LuaFacade.GetCutout()". The dot matters, since the facade's
// functions get no object as their first argument.
std::string OnFacade(const Case& row) {
  return fmt::format("LuaFacade.{}{}", row.facade, row.call.substr(row.call.find('(')));
}

// `Begin` gives the host its differing answers here too, so a base that asked the host would
// betray itself by a wrong answer as well as by a recorded call.
TEST_F(SdkOperations, AnswerWithoutAnSdk) {
  Begin("PlatformSdkMgr");
  for (const Case& row : Cases) {
    EXPECT_EQ(Ask(row.call), row.base) << row.call;
    if (row.facade.empty()) continue;
    EXPECT_EQ(Ask(OnFacade(row)), row.base) << row.facade;
  }
  // Checked once after the whole walk, as the calls pile up until they are taken; a failure
  // therefore doesn't tell which row asked the host.
  EXPECT_EQ(TakeHostCalls(), "");
}

// Covers what the table cannot show: a handler that the script sets, the field behind a property,
// and the request to quit.
TEST_F(SdkOperations, QuitAndLeaveWithoutAnSdk) {
  Use("PlatformSdkMgr");
  Do("sdk:ExitSdk()");
  // The first ExitSdk ran with no handler and must simply pass. With one, the handler gets three
  // arguments, and the nil at the end is recorded because `...` keeps its count.
  Do("sdk.sdkTipHandler = function(...) Record('tip', ...) end");
  Do("sdk:ExitSdk()");
  EXPECT_THAT(TakeCalls(), testing::ElementsAre("tip(0, true, nil)"));
  // The property goes on reading false in the base although the field behind it has become true.
  // The write stands first so that the field is read after it.
  EXPECT_EQ(Ask("write('IsLoginDone', true), sdk.m_isLoginDone"), "false, true");

  // Asked before RestartGame to show that neither ExitSdk has requested the quit already.
  EXPECT_FALSE(Application::Asked().quit);
  Do("sdk:RestartGame()");
  EXPECT_TRUE(Application::Asked().quit);
}

// Both Android managers are held to the same rows, apart from the two differences worked out in
// the loop.
TEST_F(SdkOperations, ReachTheHostOfAnAndroidPhone) {
  for (const std::string manager : {"AndroidSdkMgr", "AndroidUsSdkMgr"}) {
    // A fresh phone for the second manager, because the first walk has left a user, written
    // properties and an initialised voice service behind.
    Begin(manager);
    for (const Case& row : Cases) {
      SCOPED_TRACE(fmt::format("{}: {}", manager, row.call));
      // The US manager accepts Gift but asks nothing of the host, so the call expected by the row
      // is dropped for it.
      const bool isLeftOut = manager == "AndroidUsSdkMgr" && row.facade == "Gift";
      // The table is a constant and the data folder is known only at run time, hence the mark
      // "@data" in the GetShareUrl row.
      const std::string host = isLeftOut ? "" : ReplaceAll(row.host, "@data", Folders::Instance().data);
      // Throws away what was logged so far, or a line from an earlier row could satisfy this one.
      TakeInfo();
      EXPECT_EQ(Ask(row.call), row.answer);
      EXPECT_EQ(TakeHostCalls(), host);
      // Some lines name the class that logs them: "[AndroidSdkMgr] StopPushService" is expected as
      // "[AndroidUsSdkMgr] StopPushService" from the US manager. A line with "[AndroidSdk]" stays
      // as it is.
      const std::string line = ReplaceAll(row.line, "AndroidSdkMgr", manager);
      // One operation may log several lines, so they are joined and searched as one text.
      EXPECT_THAT(fmt::to_string(fmt::join(TakeInfo(), "\n")), HasSubstr(line));
      if (row.facade.empty()) continue;
      // The operation runs a second time here, so a row with a facade name must give the same
      // answer and host calls when repeated. The log isn't compared again.
      EXPECT_EQ(Ask(OnFacade(row)), row.answer);
      EXPECT_EQ(TakeHostCalls(), host);
    }
  }
}

// Makes the table complete: an operation that is registered without a row fails here under its
// name.
TEST_F(SdkOperations, AreAllTriedAbove) {
  for (const sdk::Operation& operation : sdk::Operation::All()) {
    const std::string_view name = operation.name;
    // Turns the registered name into the way a row spells it: get_Uid is looked for as "sdk.Uid",
    // set_Uid as "write('Uid'" and Login as "sdk:Login(". The parenthesis keeps Login from being
    // found in "sdk:LoginOutSDK()".
    const std::string call = name.starts_with("get_")   ? fmt::format("sdk.{}", name.substr(4))
                             : name.starts_with("set_") ? fmt::format("write('{}'", name.substr(4))
                                                        : fmt::format("sdk:{}(", name);
    // Searches inside the call rather than comparing from its start, because GetDeviceInfo is
    // wrapped in table.concat.
    const auto hasIt = [&](const Case& row) { return row.call.find(call) != std::string::npos; };
    EXPECT_TRUE(std::ranges::any_of(Cases, hasIt)) << name;
  }
}
}  // namespace
