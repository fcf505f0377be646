#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/scene/component.h"
#include "sdk/operation.h"

// What kind of SDK there is. Scripts know the names and the numbers.
enum class PlatformSdkType : int32_t { None, AndroidFn, AndroidKorea, IOS, IOSUS, IOSTw };

// What the SDK is told of the player's character. Unknown values stay empty.
struct SdkRole {
  std::string roleId, roleName, roleLevel, vipLevel;
  std::string serverId, serverName, diamond, guildName, createTime;
  std::string professionid{}, guildDbid{}, pos{}, guidePos{}, rolePower{}, friendList{};
};

// The way to the platform's SDK, a component of the driver object: login, payments, reports, sharing, device
// services, voice chat and photos. This base class serves builds without an SDK.
//
// What can be asked of it stands in the table of `sdk::Operation`, and scripts can ask for all of that. The
// functions here are what the client itself asks for.
class PlatformSdkMgr : public platform::Component {
 public:
  template <class... Args> using Action = platform::Action<Args...>;
  using Text = std::optional<std::string_view>;
  using Texts = std::vector<std::string>;

  // Null until start-up has added one. Of several the youngest counts.
  static platform::Ref<PlatformSdkMgr> Instance();

  // The road of every operation, and all that the manager of a platform overrides. There is an argument for
  // each parameter, of its type.
  virtual sdk::Value Call(const sdk::Operation& operation, const sdk::Values& arguments);
  // The same by the operation's name. A missing text is an empty one here.
  template <class Result = void, class... Args> Result Ask(std::string_view name, const Args&... arguments);

  // ---- Login ----

  // On Android the success callback gets channel, user id, product code and token. The other is never called:
  // `sdkTipHandler` hears of failures.
  void Login(Action<const Texts&> loginSuccessCB, const Action<int32_t>& loginFailtCB);
  // Hands on what the login server has answered. The host may answer that.
  void SetLoginDataToSDK(std::string_view jsonData, Action<std::string_view> setJsonToSDKCB);
  // Called whenever the player has changed accounts outside the game.
  void SetSwitchAccountCB(Action<> callback) { switchAccountCB = std::move(callback); }

  // ---- Facts ----

  std::string GetChannelId() { return Ask<std::string>("GetChannelId"); }
  std::string GetUserId() { return Ask<std::string>("GetUserId"); }
  std::string GetGameId() { return Ask<std::string>("GetGameId"); }
  std::string GetAppId() { return Ask<std::string>("GetAppId"); }
  std::string GetIOSGameVersion() { return Ask<std::string>("GetIOSGameVersion"); }
  std::string GetIOSDeviceUUId() { return Ask<std::string>("GetIOSDeviceUUId"); }
  // How many pixels of the screen its cutout takes at a side.
  int32_t GetCutoutScreen() { return Ask<int32_t>("GetCutoutScreen"); }

  // ---- The program ----

  void RestartGame() { Ask("RestartGame"); }
  // Called when the player has pressed the back key.
  void ExitSdk() { Ask("ExitSdk"); }
  // Whether the SDK has an updater of its own, and the request to it.
  bool IsUsLeBian() { return Ask<bool>("IsUsLeBian"); }
  void QueryUpdate(std::string_view tag) { Ask("QueryUpdate", tag); }

  // Called for each permission that the player gives.
  void SetOnCheckPermissionSucessCB(Action<std::string_view /*permission*/> callback) {
    checkPermissionCB = std::move(callback);
  }

  // Reports an event in the life of the character by calling that function of the SDK.
  void ShowSDKLog(std::string_view functionName, const SdkRole& role);

  // ---- Voice messages and photos ----

  // Begins to record a voice message, and ends that.
  void GotyeStartTalkTo(std::string_view tarName) { Ask("GotyeStartTalkTo", tarName); }
  void GotyeStopTalk() { Ask("GotyeStopTalk"); }
  void GotyePlayVoiceMessage(std::string_view senderName, std::string_view msgID) {
    Ask("GotyePlayVoiceMessage", senderName, msgID);
  }

  // The player picks or takes a picture, which is saved as the file `filename` in the folder `path`. The
  // photo handler hears of that.
  void TakePhotoFromSDCard(std::string_view path, std::string_view filename, std::string_view cropSize) {
    Ask("TakePhotoFromSDCard", path, filename, cropSize);
  }
  void TakePhotoFromCamera(std::string_view path, std::string_view filename, std::string_view cropSize) {
    Ask("TakePhotoFromCamera", path, filename, cropSize);
  }
  void SetTakePhotoHandler(Action<std::string_view> handler) { takePhotoHandler = std::move(handler); }
  void OnTakePhotoFinished(std::string_view msg) { takePhotoHandler(msg); }

  // ---- What scripts set. A handler stays until they replace it ----

  Action<> maxEnergyHandler;  // notifications are set up
  Action<> webLoginHandler;
  Action<int32_t /*code*/, bool /*flag*/, Text> sdkTipHandler;
  // Of a payment: 0 submitted, 1 failed, 2 cancelled.
  Action<int32_t /*result*/, std::string_view /*order*/> voucherHandler;
  Action<std::string_view, const Texts&> sdkLoginOkHandler;
  Action<bool /*success*/, Text /*outcome*/> wxShareResultHandler;
  Action<std::string_view /*url*/, std::string_view /*imagePath*/> shareUrlHandler;
  bool isJustAutoLogin = false;
  std::string ActualserverInfo;  // goes along when the host is asked for a proxy

  std::optional<std::string> uid;  // "Uid" in a build without an SDK
  bool m_isLoginDone = false;      // what such a build was told

  // ---- Callbacks of the functions above. Each stays until the next is set ----

  Action<const Texts&> loginSuccessFunction;
  Action<std::string_view> setJsonToSDKFunction;
  Action<> switchAccountCB;
  Action<std::string_view> checkPermissionCB;
  Action<std::string_view> takePhotoHandler;

 protected:
  void OnCreated() override;

 private:
  template <class T> static sdk::Value Pass(const T& argument) {
    if constexpr (std::convertible_to<T, std::string_view>) {
      return std::string(argument);
    } else {
      return argument;
    }
  }
};

template <class Result, class... Args>
Result PlatformSdkMgr::Ask(std::string_view name, const Args&... arguments) {
  sdk::Value answer = Call(sdk::Operation::Get(name), {Pass(arguments)...});
  if constexpr (!std::is_void_v<Result>) {
    if (std::holds_alternative<std::monostate>(answer)) return Result();
    return std::get<Result>(std::move(answer));
  }
}
