/*
 * Checks how the Android SDK managers pass messages between the game's scripts and the host, which
 * is played by HostRecorder. A test calls the manager from Lua with Do or sends it a host message
 * with Hear. TakeCalls then gives what the scripts were told, TakeHostCalls what the host was
 * asked, and TakeInfo and TakeLog what was logged. Taking empties these records, so the order of
 * the checks counts.
 */
#include "sdk/android/android_sdk_mgr.h"

#include <fmt/ranges.h>

#include "foundation/crypto/secrets.h"
#include "foundation/http/media_server.h"
#include "foundation/system/driver_host.h"
#include "platform/core/device.h"
#include "platform/files/folders.h"
#include "sdk/sdk_test.h"
#include "standin/http/media_endpoints.h"

namespace {
using namespace platform;
using standin::SdkHost;
using test::Lines, test::Raises;
using testing::AllOf, testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty,
    testing::Not;

constexpr std::string_view Activity = HostRecorder::Activity;

// Scripts that note whatever they are told.
struct AndroidSdk : test::SdkTest {
  AndroidSdk() { Begin("AndroidSdkMgr"); }

  // Sets the handlers that note their own name and arguments. Logging in, answering and watching
  // for another account are only defined as functions, so that each test decides when they happen.
  static void Begin(std::string_view manager) {
    Use(manager);
    Do(R"(
      local function note(name) return function(...) Record(name, ...) end end
      for _, name in ipairs({'maxEnergyHandler', 'sdkTipHandler', 'voucherHandler', 'wxShareResultHandler',
                             'shareUrlHandler'}) do
        sdk[name] = note(name)
      end
      sdk:SetTakePhotoHandler(note('photo'))
      LuaFacade.SetOnCheckPermissionSucessCB(note('permission'))
      function logIn() LuaFacade.LoginSDK(note('loggedIn'), note('failed')) end
      function respond(json) LuaFacade.OnLoginRspSDK(json, note('answer')) end
      function watchAccount() LuaFacade.SetSwitchAccountCB(note('switched')) end
    )");
  }
  // What a script's failure writes into the log.
  static std::string FindError(std::string_view script) try {
    Do(script);
    // Marks a script that didn't fail, which NoLogHoldsASecret looks for.
    return "none";
  } catch (const std::exception& error) {
    return error.what();
  }
  // The user id is put in as raw JSON, so a text has to bring its own quotes and a number comes
  // without. Further fields can follow it in the same argument.
  static std::string Response(std::string_view userId) {
    return fmt::format(R"({{"content": {{"data": {{"userId": {}}}}}}})", userId);
  }
};

// Both managers ask the host for the same login, but hand the scripts different lists: the first
// begins with the channel, the other with the user id. Only the first writes the extra lines into
// the host's log.
TEST_F(AndroidSdk, LogInWithTheListOfTheirChannel) {
  const struct {
    std::string_view manager, heard, lines;
  } cases[] = {
      {"AndroidSdkMgr", "loggedIn(main-channel, u-70031, vorn-product, tk-5f0c9a77e1)",
       R"(showLog("AfterGetInfoNoNull"); showLog("uid:u-70031"); showLog("channel_code:main-channel"); )"},
      {"AndroidUsSdkMgr", "loggedIn(u-70031, tk-5f0c9a77e1, 1)", ""},
  };
  for (const auto& [manager, heard, lines] : cases) {
    Begin(manager);
    Do("logIn()");
    Step();
    EXPECT_THAT(TakeCalls(), ElementsAre(heard));
    EXPECT_EQ(TakeHostCalls(),
              fmt::format(R"(login(); showLog("AfterGetInfo"); {}logLoginFinish("u-70031"))", lines));
    EXPECT_EQ(Ask("sdk.IsLoginDone"), "true");
    // The manager also sets the flag in the host's own Config.
    EXPECT_EQ(HostRecorder::Instance().GetField(SdkHost::Config, "isLoginDone"), HostValue(true));

    // The login callback is used up by the first success, so a second OnComplete reaches no
    // script.
    Hear("OnComplete");
    EXPECT_THAT(TakeCalls(), IsEmpty());
  }
}

// No script has called logIn, so there is no callback. The login is still marked as done and
// reported to the host, with an empty user id.
TEST_F(AndroidSdk, ALoginThatNobodyWaitsForStillCounts) {
  Hear("OnComplete", "");
  EXPECT_EQ(TakeHostCalls(),
            R"(showLog("AfterGetInfo"); showLog("no loginsuccessfunction"); logLoginFinish(""))");
  EXPECT_EQ(Ask("sdk.IsLoginDone"), "true");
}

TEST_F(AndroidSdk, ALoginCountsEvenIfTheScriptsFailOverIt) {
  Do("sdk:Login(function() error('no screen') end, nil)");
  Step();
  EXPECT_THAT(TakeLog(), Lines("no screen"));
  EXPECT_EQ(Ask("sdk.IsLoginDone"), "true");

  // A login callback that failed stays in place, so the change of account runs it again and both
  // errors are logged.
  Do("sdk.IsLoginDone = false  sdk:SetSwitchAccountCB(function() error('no box') end)");
  Hear("OnSwitchAccountBySDK", "1");
  EXPECT_THAT(TakeLog(), Lines("no box", "no screen"));
  EXPECT_EQ(Ask("sdk.IsLoginDone"), "true");
}

// The first login goes well, and its calls are thrown away. Then the token is a number instead of
// a text, and the next OnComplete has to be told as an error, with the flag left false.
TEST_F(AndroidSdk, ALoginThatTheHostCannotTellHasFailed) {
  Do("logIn()");
  Step();
  TakeCalls();
  Do("sdk.IsLoginDone = false");
  HostRecorder::Instance().SetField(SdkHost::Config, "token", 7);
  Hear("OnComplete");
  EXPECT_THAT(TakeCalls(), ElementsAre(HasSubstr("sdkTipHandler(-1, false, ")));
  EXPECT_THAT(TakeLog(), Lines("Config.token gave another type"));
  EXPECT_EQ(Ask("sdk.IsLoginDone"), "false");
}

TEST_F(AndroidSdk, TakeTheUserIdFromTheLoginResponse) {
  Do(fmt::format("respond('{}')", Response(R"("u7")")));
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("answer(accepted)"));
  EXPECT_EQ(Ask("LuaFacade.GetUserId()"), "u7");

  // A missing or null field is only logged, by the name of the first one that isn't there.
  for (const std::string_view incomplete :
       {"{}", R"({"content": {}})", R"({"content": {"data": {"userId": null}}})"})
    Do(fmt::format("respond('{}')", incomplete));
  EXPECT_THAT(TakeInfo(), testing::IsSupersetOf({HasSubstr(":content is null"), HasSubstr(":data is null"),
                                                 HasSubstr(":userId is null")}));
  // Text that is no JSON, or a value that should be an object and isn't, raises an error. It names
  // the key looked for: with 5 as content, "data" has nothing around it.
  const std::pair<std::string_view, const char*> broken[] = {
      {"{", "no JSON"},
      {"[1]", "no object around \"content\""},
      {R"({"content": 5})", "no object around \"data\""},
      {R"({"content": {"data": "x"}})", "no object around \"userId\""},
  };
  for (const auto& [json, why] : broken)
    EXPECT_THAT([&] { Do(fmt::format("respond('{}')", json)); }, Raises(why));
  // None of the incomplete or broken answers may replace the id.
  EXPECT_EQ(Ask("LuaFacade.GetUserId()"), "u7");

  // The highest unsigned 64-bit number, without quotes. A double would round it to one ending in
  // 616, so the digits have to be kept as they are.
  Do(fmt::format("respond('{}')", Response("18446744073709551615")));
  EXPECT_EQ(Ask("LuaFacade.GetUserId()"), "18446744073709551615");
}

// A message counts only if a handler is set and the text is "1". Then the login is finished anew,
// and the handler is called.
TEST_F(AndroidSdk, ChangeAccounts) {
  Hear("OnSwitchAccountBySDK", "1");
  EXPECT_EQ(TakeHostCalls(), "");

  Do("watchAccount()");
  Hear("OnSwitchAccountBySDK", "0");
  EXPECT_EQ(TakeHostCalls(), "");
  Hear("OnSwitchAccountBySDK", "1");
  EXPECT_THAT(TakeHostCalls(), HasSubstr("logLoginFinish"));
  EXPECT_THAT(TakeCalls(), ElementsAre("switched()"));

  // With the host's flag false, the scripts' wish to change the account becomes a plain login.
  HostRecorder::Instance().SetField(SdkHost::Config, "isLoginDone", false);
  Do("sdk:OnSwitchAccount()");
  EXPECT_EQ(TakeHostCalls(), "login()");
}

TEST_F(AndroidSdk, HearTheHost) {
  const std::string image = Folders::Instance().data + "/ewm.png";
  const struct {
    const char* message;
    // Without a value the message carries no text at all, which differs from an empty one.
    std::optional<std::string> text;
    std::string heard = "";     // by the scripts
    std::string hostLine = "";  // in the host's own log
    std::string line = "";      // in the game's
  } cases[] = {
      {"OnException", "", "sdkTipHandler(1, false, nil)", "", "平台登录异常"},
      {"OnCancel", {}, "sdkTipHandler(2, false, nil)", "", "平台登录被取消"},
      {"LoginError", "no line", "sdkTipHandler(-1, false, no line)", "", "平台登录出错 msg:no line"},
      {"FnSdkPaySuccess", "o1", "voucherHandler(0, o1)", "", "[SDK]成功提交充值订单: o1"},
      {"FnSdkPayFailed", "o1", "voucherHandler(1, o1)", "", "[SDK]提交充值订单失败：o1"},
      {"FnSdkPayCancel", "{0}", "voucherHandler(2, {0})", "", "[SDK]取消充值订单：{0}"},
      {"OnWxDone", "", "wxShareResultHandler(true, nil)", "OnWxDone", "[OnWxDone] Wx Share Success!"},
      {"OnWxNotFound", {}, "wxShareResultHandler(false, OnWxNotFound)", "OnWxNotFound", "Wx Share Fail!"},
      {"OnWxCancel", {}, "wxShareResultHandler(false, OnWxCancel)", "OnWxCancel", "Wx Share cancel!"},
      {"OnWxFail", {}, "", "OnWxFail", "Wx Share fail!"},
      {"OnWxDenied", {}, "wxShareResultHandler(false, OnWxDenied)", "OnWxDenied", "Wx Share denied!"},
      {"OnWxUnknow", {}, "wxShareResultHandler(false, OnWxUnknow)", "onWxUnknow", "Wx Share unkown!"},
      {"onWxNotInstalledOrNotSupport",
       {},
       "wxShareResultHandler(false, onWxNotInstalledOrNotSupport)",
       "onWxNotInstalledOrNotSupport",
       "Wx NotInstall Or NotSupport!"},
      {"OnGetShareUrl", "http://a", fmt::format("shareUrlHandler(http://a, {})", image), "",
       "[OnGetShareUrl] url:http://a"},
      {"OnCheckPermissionSucess", "camera", "permission(camera)"},
      {"OnCheckPermissionSucess", "voice", "permission(voice)"},
      {"OnSetupNotification", "", "maxEnergyHandler()"},
      {"OnTakePhotoFinished", "0,@,1", "photo(0,@,1)"},
      {"GotyeLoginResult", "7", "", "", "Means = 7"},
      {"GotyeStopTalkCallback", "a", "", "", "Stop Talk Callback = a"},
      {"GotyeVoicePlayEndCallback", ""},
      {"OnResume", "", "", "", "OnResume"},
  };
  for (const auto& [message, text, heard, hostLine, line] : cases) {
    SCOPED_TRACE(message);
    // Set again for each message, because those that end in sdkTipHandler reset it and the others
    // have to leave it alone.
    Do("sdk.isJustAutoLogin = true");
    Hear(message, text);
    EXPECT_EQ(fmt::to_string(fmt::join(TakeCalls(), "; ")), heard);
    EXPECT_EQ(TakeHostCalls(), hostLine.empty() ? "" : fmt::format("showLog(\"{}\")", hostLine));
    // Where a row names no line, the empty text is found in anything, and only the second
    // condition tests something.
    EXPECT_THAT(fmt::to_string(fmt::join(TakeInfo(), "\n")),
                AllOf(HasSubstr(line), Not(HasSubstr("no place"))));
    EXPECT_EQ(Ask("sdk.isJustAutoLogin"), heard.starts_with("sdkTipHandler") ? "false" : "true");
  }
}

// Use alone leaves the handlers of Begin unset.
TEST_F(AndroidSdk, WithoutHandlersTheMessagesAreOnlyLogged) {
  Use("AndroidSdkMgr");
  for (const char* message : {"OnCancel", "FnSdkPaySuccess", "OnWxDone", "OnGetShareUrl", "OnLoginPC",
                              "OnCheckPermissionSucess", "OnSetupNotification", "OnGetBatteryValue"})
    Hear(message, "a");
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(AndroidSdk, TellTheDevicesState) {
  HostRecorder& host = HostRecorder::Instance();
  // More than 32 bits can hold, so a value cut on its way would show.
  host.Answer(SdkHost::Utils, "GetAvailMemory", int64_t{5'000'000'000});
  host.Answer(SdkHost::Utils, "ReadUsage", 0.5f);
  EXPECT_EQ(AndroidUtils::GetAvailMemory(), 5'000'000'000);
  EXPECT_EQ(AndroidUtils::ReadUsage(), 0.5f);

  // None of these answers may count as a permission, although 2 and -1 aren't zero.
  for (const int32_t answer : {0, 2, -1}) {
    host.Answer(Activity, "CheckPermission", answer);
    EXPECT_EQ(Ask("sdk:CheckPermission('camera')"), "false") << answer;
  }
  // An empty field reaches a script as nil, but a caller in C++ as an empty text.
  host.SetField(SdkHost::Config, "deviceInfo", {});
  host.SetField(SdkHost::Config, "gameId", {});
  EXPECT_EQ(Ask("sdk:GetDeviceInfo(), sdk:GetGameId()"), "nil, nil");
  EXPECT_EQ(PlatformSdkMgr::Instance()->GetGameId(), "");

  TakeHostCalls();
  Do("sdk:InitWxID()");
  EXPECT_EQ(TakeHostCalls(), "");
  EXPECT_THAT(TakeInfo(), Contains(HasSubstr("Not Found wxAppId:")));

  std::vector<std::string> heard;
  const auto ask = [&](const char* name) {
    // The name is captured by value, since the parameter is gone when the answer comes.
    AndroidUtils::Instance()->GetBatteryValue(Action<int32_t>::Unowned(
        [&heard, name](int32_t value) { heard.push_back(fmt::format("{} {}", name, value)); }));
  };
  // The host returns nothing here; the value comes later as a message.
  host.Answer(SdkHost::Utils, "GetBatteryValue", {});
  ask("first");
  ask("second");
  Hear("OnGetBatteryValue", "full");
  EXPECT_THAT(TakeLog(), Lines("\"full\" is no integer"));
  Hear("OnGetBatteryValue", "87");
  Hear("OnGetBatteryValue", "86");
  // The second question replaces the first. A text that is no number leaves the callback waiting,
  // 87 uses it up, and 86 finds nobody.
  EXPECT_THAT(heard, ElementsAre("second 87"));
}

// A failure in a call made by a script is raised in that script. One that happens while a host
// message is handled is only logged, and the handler is still called, as with OnWxDone.
TEST_F(AndroidSdk, AFailureOfTheHostReachesTheCaller) {
  HostRecorder& host = HostRecorder::Instance();
  host.MarkMissing(Activity, "reInitSDK");
  host.MarkMissing(Activity, "showLog");
  host.Answer(Activity, "GetBattery", std::string("87"));
  EXPECT_THAT([] { Do("LuaFacade.ReInitSDK()"); }, Raises("the host has no method activity.reInitSDK"));
  EXPECT_THAT([] { Do("sdk:GetBattery()"); }, Raises("gave another type"));
  EXPECT_THAT([] { Do("sdk:GotyeLoginResult('well')"); }, Raises("\"well\" is no integer"));
  EXPECT_THAT([] { Do("sdk:RoleLevelLog('a')"); }, Raises("takes 2 arguments, not 1"));
  EXPECT_THAT([] { Do("sdk:SetScreenLight(nil)"); }, Raises("brightness cannot be"));
  EXPECT_THAT([] { Do("sdk:ParsingJsonData(nil)"); }, Raises("no JSON"));
  Hear("OnWxDone");
  EXPECT_THAT(TakeLog(), Lines("the host has no method activity.showLog"));
  EXPECT_THAT(TakeCalls(), ElementsAre("wxShareResultHandler(true, nil)"));

  // Reading a field of another type, or one that isn't there, gives false or an empty text here
  // and leaves a line in the log.
  host.SetField(SdkHost::Config, "isShowLoginFirst", std::string("yes"));
  EXPECT_EQ(Ask("sdk:IsShowLoginFirst()"), "false");
  EXPECT_EQ(AndroidSdkMgr::GetStringFromJava("gameId"), "31");
  EXPECT_EQ(AndroidSdkMgr::GetStringFromJava("none"), "");
  EXPECT_THAT(TakeLog(), Lines("isShowLoginFirst gave another type", "the host has no field"));
}

// On another platform the manager can still be created, with a line in the log. A question gets
// the default answer, but a command such as RestartGame raises an error.
TEST_F(AndroidSdk, ElsewhereThereIsNoHostToAsk) {
  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsPlayer);
  Restart();
  const Ref<AndroidSdkMgr> manager = SceneObject::Create("desk")->Add<AndroidSdkMgr>();
  EXPECT_THAT(TakeLog(), Lines("only Android has a host"));
  EXPECT_FALSE(manager->Ask<bool>("IsShowLoginFirst"));
  EXPECT_THAT([&] { manager->RestartGame(); }, Raises("only Android has a host"));
}

// Takes the endpoint by value, because the coroutine outlives the temporary text it is started
// with.
Routine<> ExchangeMedia(std::string endpoint) {
  co_await foundation::media_server::Put(endpoint, "voice");
  co_await foundation::media_server::Ask(endpoint, "get", "7", "&chat_id=7");
}

// Whoever has one of these can play as another, or put words into his mouth.
TEST_F(AndroidSdk, NoLogHoldsASecret) {
  // The ticket rides along behind the user id, as Response puts its argument in unchanged.
  const std::string response = Response(R"("u7", "ticket": "rs-1207d3")");
  standin::HttpServer server;
  const standin::MediaEndpoints media(server);
  std::vector<std::string> lines;
  const auto collect = [&](const std::vector<std::string>& more) {
    lines.insert(lines.end(), more.begin(), more.end());
  };
  for (const char* manager : {"AndroidSdkMgr", "AndroidUsSdkMgr"}) {
    Begin(manager);
    Do("logIn()");
    Step();
    // Kept in a Lua variable, so that one script can spoil the JSON by adding to it and the other
    // can pass a number as the callback. Both errors are raised with the whole response at hand.
    Do(fmt::format("response = '{}'", response));
    Do("respond(response)");
    for (const char* broken : {"respond(response .. ' x')", "LuaFacade.OnLoginRspSDK(response, 1)"})
      lines.push_back(FindError(broken));
    Step();
    // Only the host's log is looked at. The arguments of its other calls aren't part of any log.
    for (const HostCall& call : HostRecorder::Instance().TakeCalls()) {
      if (call.method == "showLog") lines.push_back(call.ToString());
    }
  }
  for (const char* folder : {"/voice?", "/none?"})
    foundation::DriverHost::Start(ExchangeMedia(server.Address() + folder));
  // Gives both exchanges some frames to run and to log before the logs are collected.
  for (int frame = 0; frame < 5; ++frame) {
    Settle();
    Step();
  }
  collect(TakeInfo());
  collect(TakeLog());
  // Shows that the failures were really collected; with an empty list the search for secrets would
  // find nothing and prove nothing.
  EXPECT_THAT(lines, testing::IsSupersetOf({HasSubstr("OnLoginRspSDK"), HasSubstr("no JSON")}));
  // Compares whole lines, so it fails if a broken script ran through, but not over an address that
  // contains the word.
  EXPECT_THAT(lines, Not(Contains("none")));
  for (const std::string& secret :
       {std::string(SdkHost::Token), std::string("rs-1207d3"), foundation::Secrets::Get("mediaUploadSalt"),
        foundation::Secrets::Get("mediaDownloadSalt")})
    EXPECT_THAT(lines, Not(Contains(HasSubstr(secret))));
}
}  // namespace
