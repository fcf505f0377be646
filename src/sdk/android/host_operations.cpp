/*
 * Carries out the operations that need just one step at the host, driven by two tables. AskHost
 * looks the operation's name up among the fields and then among the calls; a field row is handled
 * by Use, a call row by HostCall::Make. Make logs, lets Arrange put the arguments in the order
 * that the host's method wants, calls it through Send and logs again. TakeAnswer asks for the
 * result in the type that the operation's row in sdk/operation.cpp declares, so the tables have to
 * agree on names, parameters and types.
 */
#include "sdk/android/host_operations.h"

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/files/folders.h"
#include "sdk/android/host_config.h"

namespace sdk {
namespace {
using namespace platform;

// The columns are operation, method, arguments, line before and line after. A row without
// arguments gets "...", which passes on all that the caller gave. As the columns go by position, a
// row with a log line has to spell out its arguments even where they are "..." or "".
constexpr HostCall Calls[] = {
    {"ReInitSDK", "reInitSDK"},
    {"GetSDKInitState", "getSDKInitState"},
    {"ExitSdk", "exit", "", "[AndroidSDK] ShowExitDialog"},
    {"RestartGame", "restartGame"},
    {"Logout", "logout"},

    {"BuyMarkt", "charge"},
    {"OnShowGameSpirit", "showGameSpirit", ""},
    {"IsShowGameSpiritButton", "isShowGameSpiritButton"},
    {"IsShowSvipButton", "isShowSvipButton"},
    {"ShowSvipWindow", "showSvipWindow"},

    {"Log", "showLog"},
    {"PrintLogInfo", "", "", "[SDK]{0}"},
    {"LoginGameLog", "logLoginFinish", "Uid"},
    {"CreateRoleLog", "logCreateRole", "UserID, ..."},
    {"onBuyItemLog", "onBuyItem", "UserID, roleId, ..."},
    {"RoleLevelLog", "logRoleLevel"},
    {"EnterGameLog", "logEnterGame", "roleId, roleName, roleLevel, serverId, serverName"},
    {"SelectServerLog", "logSelectServer"},

    {"ShareLink", "shareLink"},
    {"GetShareUrl", "getShareUrl", "..., ShareImagePath",
     "获取分享链接uid:{0},dbid:{1},roleName:{2},roleLevel:{3},serverId:{4},serverName:{5},callbackInfo:{6}"},
    {"GetLocality", "getLocality"},
    {"GetSubLocality", "getSubLocality"},
    {"GetThoroughfare", "getThoroughfare"},

    {"StartPushService", "startPushService", "...",
     "[{3}] StartPushService gameVersion:{0},uid:{1},family:{2}"},
    {"StopPushService", "stopPushService", "", "[{0}] StopPushService"},
    {"SetupNotificationData", "setupDailyNotification", "...", "", "[SDK]setupDailyNotification [OK]"},
    {"AddNotificationRecord", "addRecord", "...", "", "[SDK] addRecord tag:{0}"},
    {"CancelNotificationRecord", "cancelRecord", "...", "", "[SDK] CancelNotificationRecord tag:{0}"},
    {"addNotification", "addNotification", "long needTime", "", "[SDK] addNotification needTime:{0}"},

    {"ShowUserCenterForCW", "ShowUserCenterForCW"},
    {"GotoGameCenter", "gotoGameCenter"},
    {"SetNetwork", "gotoNetworkSetting"},
    {"ShowFloatBar", "showFloatBar", "", "", "[SDK] 显示平台小助手"},
    {"HideFloatBar", "hideFloatBar", "", "", "[SDK] 隐藏平台小助手"},

    {"Shake", "Shake"},
    {"StopShake", "StopShake"},
    {"SetScreenLight", "SetLight"},
    {"GetCutoutScreen", "initCutout"},
    {"GetBattery", "GetBattery"},
    {"get_PackageName", "getPackageName"},
    {"GetProxyIp", "getProxyIp", "..., ActualserverInfo"},

    {"IsUsLeBian", "IsUsLeBian"},
    {"DownloadFullRes", "downloadFullRes"},
    {"TwiceLoad", "twiceLoad"},
    {"GetResCachePath", "getResCachePath"},
    {"QueryUpdate", "queryUpdate"},
    {"GetHostPackageInfo", "getHostPackageInfo"},
    {"AfterUpdate", "afterUpdate"},

    {"GotyeStartTalkTo", "StartToRecordVoice", "...", "[VoiceManager] GotyeStartTalkTo = {0}"},
    {"GotyeStopTalk", "StopRecordVoice", "", "[VoiceManager] GotyeStopTalk  "},
    {"GotyeSendVoiceMessage", "gotyeSendVoiceMessage", "...", "[VoiceManager] GotyeSendVoiceMessage = {0}"},
    {"GotyePlayVoiceMessage", "PlayMusic", "senderName",
     "[VoiceManager] GotyePlayVoiceMessage = {0}   msgID = {1}"},
    {"GotyeStartTalkToCallback", "", "", "[VoiceManager] GotyeStartTalkToCallback = "},
    {"GotyeStopTalkCallback", "", "", "[VoiceManager] Stop Talk Callback = {0}"},

    {"TakePhotoFromSDCard", "TakePhoto", "'takeSave', ..."},
    {"TakePhotoFromCamera", "TakePhoto", "'takePhoto', ..."},
};

// An operation that reads a field of the host's class, or writes its argument there.
struct HostField {
  // Has to equal the name in the table of `sdk::Operation` letter for letter, as FindRow compares
  // exactly.
  std::string_view operation;
  std::string_view field;
  // Only for flags that the host may lack, which are then off: the value follows it in the log.
  std::string_view line = "";
};

// The get and set rows of a field look alike. Use tells them apart by whether the request has an
// argument.
constexpr HostField Fields[] = {
    {"get_IsLoginUI", "bLoginUi"},
    {"set_IsLoginUI", "bLoginUi"},
    {"get_Uid", "uid"},
    {"set_Uid", "uid"},
    {"get_IsLoginDone", "isLoginDone"},
    {"set_IsLoginDone", "isLoginDone"},
    {"get_PlatformName", "platformName"},
    {"GetGameId", "gameId"},
    {"GetAppId", "appId"},
    {"GetDeviceInfo", "deviceInfo"},
    {"IsShowLoginFirst", "isShowLoginFirst", "IsShowLoginFirst:"},
    {"IsGetUidFromServer", "isGetUidFromServer", "isGetUidFromServer:"},
    {"IsLoginGameLog", "isLoginGameLog", "isLoginGameLog:"},
    {"IsHideSwitchAccount", "isHideSwitchAccount", "isHideSwitchAccount:"},
};

// What the host may also get.
struct Fact {
  std::string_view name;
  // Runs whenever a call needs the fact, so the host gets the value of that moment.
  Value (*get)(AndroidSdkMgr& manager);
};

// UserID is the manager's member that ParsingJsonData fills from the login response, while Uid is
// asked for through get_Uid. Arrange looks among the operation's parameters first, so a parameter
// of the same name would hide a fact.
constexpr Fact Facts[] = {
    {"UserID", [](AndroidSdkMgr& manager) -> Value { return manager.UserID; }},
    {"Uid", [](AndroidSdkMgr& manager) { return manager.Call(Operation::Get("get_Uid"), {}); }},
    {"ActualserverInfo", [](AndroidSdkMgr& manager) -> Value { return manager.ActualserverInfo; }},
    {"ShareImagePath", [](AndroidSdkMgr&) -> Value { return ShareImagePath(); }},
};

// Gives null if no row has that name. Callers have to spell out Row, because it can't be deduced
// from an array that still has to become a span.
template <class Row> const Row* FindRow(std::span<const Row> rows, std::string_view operation) {
  const auto found = std::ranges::find(rows, operation, &Row::operation);
  return found == rows.end() ? nullptr : &*found;
}

// ---- Arguments ----

Value FindFact(AndroidSdkMgr& manager, std::string_view name) {
  // With its quotes 'takeSave' has 10 characters, so substr(1, 8) leaves takeSave.
  if (name.starts_with('\'')) return std::string(name.substr(1, name.size() - 2));
  const auto found = std::ranges::find(Facts, name, &Fact::name);
  // A misspelt name in a row compiles and shows up only here, when the operation is used.
  if (found == std::end(Facts)) throw Error("the SDK has no argument {}", name);
  return found->get(manager);
}

// Builds the host's arguments by parameter name. EnterGameLog has serverId, roleName, roleId,
// roleLevel, serverName, and its row wants roleId, roleName, roleLevel, serverId, serverName, so
// the host gets the arguments 2, 1, 3, 0, 4. There must be an argument for each parameter, since
// places are not checked against the arguments.
Values Arrange(const Request& request, const Parameters& wanted) {
  const Parameters& known = request.operation.parameters;
  Values arranged;
  // Where "..." starts: behind the parameter named last. In "UserID, roleId, ..." of onBuyItemLog,
  // UserID is a fact and leaves this at 0, then roleId is parameter 1 and sets it to 2. The rest
  // begins at roleName, and functionName is not sent.
  size_t next = 0;
  for (const Parameter& parameter : wanted) {
    if (parameter.name == "...") {
      arranged.insert(arranged.end(), request.arguments.begin() + next, request.arguments.end());
      continue;
    }
    const auto place = std::ranges::find(known, parameter.name, &Parameter::name) - known.begin();
    if (place == std::ssize(known)) {
      arranged.push_back(FindFact(request.manager, parameter.name));
      continue;
    }
    next = place + 1;
    const Value& argument = request.arguments[place];
    // "long" in a row fits only a parameter that the operation declares as "int", such as
    // needTime: std::get raises for any other kind of value.
    const bool isWidened = parameter.type == Type::Long;
    arranged.push_back(isWidened ? Value(int64_t{std::get<int32_t>(argument)}) : argument);
  }
  return arranged;
}

// ---- Lines ----

// A missing text is an empty one.
foundation::FormatArgument ForLog(const Value& argument) {
  const auto convert = []<class T>(const T& value) -> foundation::FormatArgument {
    // Flags, numbers and texts pass as they are. No value and a list of texts both end up as "".
    if constexpr (std::integral<T> || std::same_as<T, std::string>) return value;
    return "";
  };
  return std::visit(convert, argument);
}

void WriteLine(std::string_view format, const Request& request) {
  if (format.empty()) return;
  std::vector<foundation::FormatArgument> arguments;
  // The line shows what the caller gave, not what Arrange made of it: GotyePlayVoiceMessage logs
  // msgID as {1} though the host gets only senderName.
  for (const Value& argument : request.arguments) arguments.push_back(ForLog(argument));
  // Comes last, so its number is the count of the arguments: {3} for StartPushService with three,
  // {0} for StopPushService with none.
  arguments.push_back(request.manager.channel.managerName);
  LoggerHelper::Info(foundation::WithoutStack(foundation::FormatList(format, arguments)));
}

// ---- Answers ----

template <class T> Value ToValue(std::optional<T> answer) {
  // A missing answer becomes no value, which `PlatformSdkMgr::Ask` turns into an empty result.
  return answer ? Value(*std::move(answer)) : Value();
}

// `ask` asks the host for a result of the type that it is given.
template <class Ask> Value TakeAnswer(Type type, const Ask& ask) {
  // Type::Nothing must not get here, as the default would ask for a list of texts. Send sorts it
  // out before, and the fields that are read all belong to operations with an answer.
  switch (type) {
    case Type::Bool: return ask.template operator()<bool>();
    case Type::Int: return ask.template operator()<int32_t>();
    case Type::Text: return ToValue(ask.template operator()<std::optional<std::string>>());
    default: return ToValue(ask.template operator()<std::optional<std::vector<std::string>>>());
  }
}

Value ReadFlag(const HostField& row) {
  // On other platforms the flag is off without a question to the host or a line in the log.
  if (EnginePropUtils::Instance().Platform != RuntimePlatform::Android) return false;
  const bool isOn = ReadLogged<bool>(row.field);
  LoggerHelper::Info("{0}{1}", row.line, isOn);
  return isOn;
}

Value Use(const HostField& row, const Request& request) {
  if (!row.line.empty()) return ReadFlag(row);
  const HostObject config = HostConfig();
  if (request.arguments.empty()) {
    const auto read = [&]<class T>() { return config.GetField<T>(row.field); };
    return TakeAnswer(request.operation.ResultType(), read);
  }
  // The visit gives SetField the value in its own type, a bool for set_IsLoginUI and a text for
  // set_Uid.
  std::visit([&](const auto& value) { config.SetField(row.field, value); }, request.arguments[0]);
  return {};
}
}  // namespace

// If the call raises, the second line is not written, so that line in the log means that the
// host's method has returned.
Value HostCall::Make(const Request& request) const {
  WriteLine(lineBefore, request);
  Value answer = method.empty() ? Value() : Send(request);
  WriteLine(lineAfter, request);
  return answer;
}

Value HostCall::Send(const Request& request) const {
  const HostObject activity = HostObject::Activity();
  const Values given = Arrange(request, arguments);
  const Type type = request.operation.ResultType();
  if (type != Type::Nothing)
    return TakeAnswer(type, [&]<class T>() { return activity.CallWith<T>(method, given); });
  activity.CallWith(method, given);
  return {};
}

// An empty optional means that no row has the operation. One that is done but has no result gives
// an optional that holds no value, and callers must keep the two apart.
std::optional<Value> AskHost(const Request& request) {
  if (const auto* row = FindRow<HostField>(Fields, request.operation.name)) return Use(*row, request);
  if (const auto* row = FindRow<HostCall>(Calls, request.operation.name)) return row->Make(request);
  return std::nullopt;
}

std::string ShareImagePath() { return Folders::Instance().data + "/ewm.png"; }
}  // namespace sdk
