#include "standin/host/sdk_host.h"

#include <memory>
#include <set>
#include <string>

#include "platform/host/host_recorder.h"

namespace standin {
namespace {
using namespace platform;

constexpr std::string_view Activity = HostRecorder::Activity;
constexpr const char* Listener = "listener";  // the object that the client has named for its messages

HostRecorder& Recorder() { return HostRecorder::Instance(); }

std::string FirstText(const HostCall& call) { return std::get<std::string>(call.arguments.at(0)); }

void Tell(std::string_view message, const std::string& text = "") {
  const HostValue listener = Recorder().GetField(Activity, Listener);
  Host::SendMessage(std::get<std::string>(listener), std::string(message), text);
}

void SetLogin(std::string_view channelCode, std::string_view uid, std::string_view productCode,
              std::string_view token) {
  const std::pair<const char*, std::string_view> fields[] = {
      {"channel_code", channelCode}, {"uid", uid}, {"product_code", productCode}, {"token", token}};
  for (const auto& [name, value] : fields) Recorder().SetField(SdkHost::Config, name, std::string(value));
}

void SetFacts() {
  const std::pair<const char*, HostValue> fields[] = {
      {"bLoginUi", false},
      {"isLoginDone", false},
      {"isShowLoginFirst", false},
      {"isGetUidFromServer", false},
      {"isLoginGameLog", false},
      {"isHideSwitchAccount", false},
      {"gameId", std::string("31")},
      {"appId", std::string("7")},
      {"platformName", std::string("stand-in")},
      {"targetServerId", std::string("1")},
      {"deviceInfo", std::vector<std::string>{"Headless phone", "Android 9"}},
  };
  for (const auto& [name, value] : fields) Recorder().SetField(SdkHost::Config, name, value);

  const std::pair<const char*, HostValue> answers[] = {
      {"getSDKInitState", 1},
      {"initCutout", 0},
      {"GetBattery", 87},
      {"isShowGameSpiritButton", true},
      {"isShowSvipButton", true},
      {"IsUsLeBian", false},
      {"afterUpdate", true},
      {"getPackageName", std::string("com.example.vorn")},
      {"getProxyIp", std::string("192.0.2.20")},
      {"getResCachePath", std::string("/data/cache")},
  };
  for (const auto& [method, answer] : answers) Recorder().Answer(Activity, method, answer);
}

// What the host does when it is called, besides what it answers.
struct Reaction {
  const char* method;
  void (*run)(const HostCall& call);
};

void SetReactions() {
  const Reaction reactions[] = {
      {"setAndroidCallbackEngineObjectName",
       [](const HostCall& call) { Recorder().SetField(Activity, Listener, FirstText(call)); }},
      {"login",
       [](const HostCall&) {
         SetLogin(SdkHost::ChannelCode, SdkHost::Uid, SdkHost::ProductCode, SdkHost::Token);
         Tell("OnComplete");
       }},
      {"switchUser", [](const HostCall&) { Tell("OnSwitchAccountBySDK", "1"); }},
      {"setLoginDataToSDK", [](const HostCall&) { Tell("OnLoginPC", "accepted"); }},
      {"charge", [](const HostCall& call) { Tell("FnSdkPaySuccess", FirstText(call)); }},
      {"shareImage", [](const HostCall&) { Tell("OnWxDone"); }},
      {"shareLink", [](const HostCall&) { Tell("OnWxDone"); }},
      {"getShareUrl",
       [](const HostCall& call) { Tell("OnGetShareUrl", "https://share.example/" + FirstText(call)); }},
  };
  for (const Reaction& reaction : reactions) {
    Recorder().AnswerWith(Activity, reaction.method, [reaction](const HostCall& call) {
      reaction.run(call);
      return HostValue();
    });
  }
  Recorder().AnswerWith(SdkHost::Utils, "GetBatteryValue", [](const HostCall&) {
    Tell("OnGetBatteryValue", "87");
    return HostValue();
  });
}

// Whoever asks for the first time makes the host ask the player, who agrees.
void SetPermissions() {
  const auto given = std::make_shared<std::set<std::string>>();
  Recorder().AnswerWith(Activity, "CheckPermission", [given](const HostCall& call) -> HostValue {
    const std::string permission = FirstText(call);
    if (!given->insert(permission).second) return 1;
    Tell("OnCheckPermissionSucess", permission);
    return 0;
  });
}
}  // namespace

void SdkHost::Install() {
  SetLogin("", "", "", "");
  SetFacts();
  SetReactions();
  SetPermissions();
}
}  // namespace standin
