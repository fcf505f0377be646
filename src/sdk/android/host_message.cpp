#include "sdk/android/host_message.h"

#include "foundation/log/logger_helper.h"
#include "foundation/text/format.h"

namespace sdk {
namespace {
using Manager = AndroidSdkMgr;
using Text = Manager::Text;

// ---- Login ----

constexpr int32_t LoginFault = -1;

void FailLogin(Manager& manager, int32_t code, Text reason) {
  manager.isJustAutoLogin = false;
  manager.sdkTipHandler(code, false, reason);
}
void FailByException(Manager& manager, const HostMessage&, Text) { FailLogin(manager, 1, std::nullopt); }
void FailByCancel(Manager& manager, const HostMessage&, Text) { FailLogin(manager, 2, std::nullopt); }
void FailByError(Manager& manager, const HostMessage&, Text reason) {
  FailLogin(manager, LoginFault, reason);
}

// The host may say so without having what belongs to a login. Then that has failed.
void Complete(Manager& manager, const HostMessage&, Text) {
  LoggerHelper::Info("[AndroidSDK] Init [OnComplete]");
  try {
    manager.Ask("SetupInfo");
  } catch (const platform::HostError& error) {
    FailLogin(manager, LoginFault, error.what());
    throw;
  }
  manager.Ask("set_IsLoginDone", true);
  manager.Ask("LoginGameLog");
}

// The text "1" says that the other account is logged in already.
void ChangeAccount(Manager& manager, const HostMessage& message, Text text) {
  if (!manager.switchAccountCB) return;
  platform::RunLogged("the callback of a changed account", [&] { manager.switchAccountCB(); });
  if (text == "1") Complete(manager, message, text);
}

void TakeLoginAnswer(Manager& manager, const HostMessage&, Text text) {
  manager.setJsonToSDKFunction(text.value_or(""));
}

// ---- Payments, sharing, permissions ----

template <int32_t Result> void EndOrder(Manager& manager, const HostMessage&, Text order) {
  manager.voucherHandler(Result, order.value_or(""));
}

void Share(Manager& manager, const HostMessage&, Text) { manager.wxShareResultHandler(true, std::nullopt); }

void FailShare(Manager& manager, const HostMessage& message, Text) {
  manager.wxShareResultHandler(false, message.name);
}

void TakeShareUrl(Manager& manager, const HostMessage&, Text url) {
  manager.shareUrlHandler(url.value_or(""), Manager::ShareImagePath());
}

void TakePermission(Manager& manager, const HostMessage&, Text permission) {
  manager.checkPermissionCB(permission.value_or(""));
}

// ---- The device ----

void TakeBattery(Manager& manager, const HostMessage&, Text value) {
  if (manager.utils) manager.utils->OnGetBatteryValue(value.value_or(""));
}

// The message is an operation of the same name.
void Perform(Manager& manager, const HostMessage& message, Text text) {
  const Operation& operation = Operation::Get(message.name);
  const Value argument = text ? Value(std::string(*text)) : Value();
  manager.Call(operation, Values(operation.parameters.size(), argument));
}

void Note(Manager&, const HostMessage& message, Text) { LoggerHelper::Debug(message.name); }

constexpr HostMessage Messages[] = {
    {"OnComplete", "", Complete},
    {"OnLoginPC", "", TakeLoginAnswer},
    {"OnSwitchAccountBySDK", "", ChangeAccount},
    {"OnException", "平台登录异常", FailByException},
    {"OnCancel", "平台登录被取消", FailByCancel},
    {"LoginError", "平台登录出错 msg:{0}", FailByError},

    {"FnSdkPaySuccess", "[SDK]成功提交充值订单: {0}", EndOrder<0>},
    {"FnSdkPayFailed", "[SDK]提交充值订单失败：{0}", EndOrder<1>},
    {"FnSdkPayCancel", "[SDK]取消充值订单：{0}", EndOrder<2>},

    {"OnWxDone", "[OnWxDone] Wx Share Success!", Share, "OnWxDone"},
    {"OnWxNotFound", "[OnWxNotFound] Wx Share Fail!", FailShare, "OnWxNotFound"},
    {"OnWxCancel", "[OnWxCancel] Wx Share cancel!", FailShare, "OnWxCancel"},
    {"OnWxFail", "[OnWxFail] Wx Share fail!", nullptr, "OnWxFail"},
    {"OnWxDenied", "[OnWxDenied] Wx Share denied!", FailShare, "OnWxDenied"},
    {"OnWxUnknow", "[OnWxUnknow] Wx Share unkown!", FailShare, "onWxUnknow"},
    {"onWxNotInstalledOrNotSupport", "[onWxNotInstalledOrNotSupport] Wx NotInstall Or NotSupport!", FailShare,
     "onWxNotInstalledOrNotSupport"},
    {"OnGetShareUrl", "[OnGetShareUrl] url:{0}", TakeShareUrl},
    {"OnCheckPermissionSucess", "", TakePermission},

    {"OnSetupNotification", "", Perform},
    {"GotyeLoginResult", "", Perform},
    {"GotyeLogoutResult", "", Perform},
    {"GotyeStartTalkToCallback", "", Perform},
    {"GotyeStopTalkCallback", "", Perform},
    {"GotyeReceiveMessageCallback", "", Perform},
    {"GotyeSendVoiceMessageCallback", "", Perform},
    {"GotyeVoicePlayCallback", "", Perform},
    {"GotyeVoicePlayStartCallback", "", Perform},
    {"GotyeVoicePlayingCallback", "", Perform},
    {"GotyeVoicePlayEndCallback", "", Perform},

    {"OnGetBatteryValue", "", TakeBattery},
    {"OnStart", "", Note},
    {"OnPause", "", Note},
    {"OnStop", "", Note},
    {"OnRestart", "", Note},
    {"OnDestory", "", Note},
    {"OnResume", "", Note},
};
}  // namespace

std::span<const HostMessage> HostMessage::All() { return Messages; }

void HostMessage::Take(AndroidSdkMgr& manager, const std::optional<std::string>& text) const {
  if (!hostLine.empty()) manager.WriteHostLog(hostLine);
  if (!line.empty())
    LoggerHelper::Info(foundation::WithoutStack(foundation::Format(line, text.value_or(""))));
  if (react) react(manager, *this, text);
}
}  // namespace sdk
