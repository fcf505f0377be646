#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/scene/component.h"

// What the SDK is told of the player's character. Unknown values stay empty.
struct SdkRole {
  std::string roleId, roleName, roleLevel, vipLevel;
  std::string serverId, serverName, diamond, guildName, createTime;
  std::string professionid{}, guildDbid{}, pos{}, guidePos{}, rolePower{}, friendList{};
};

// The way to the platform's SDK, a component of the driver object. This base class serves builds without an
// SDK.
class PlatformSdkMgr : public platform::Component {
 public:
  // Null until start-up has added one. Of several the youngest counts.
  static platform::Ref<PlatformSdkMgr> Instance();

  virtual std::string GetChannelId() const;
  virtual std::string GetUserId() const { return {}; }
  virtual std::string GetGameId() const { return {}; }
  virtual std::string GetAppId() const { return {}; }
  virtual std::string GetIOSGameVersion() const { return {}; }
  virtual std::string GetIOSDeviceUUId() const { return {}; }

  // Only quits, since without an SDK nobody can start the game again.
  virtual void RestartGame();
  // Called when the player has pressed the back key.
  virtual void ExitSdk() { sdkTipHandler(0, true, std::nullopt); }

  // How many pixels of the screen its cutout takes at a side.
  virtual int32_t GetCutoutScreen() const { return 0; }

  // Reports an event in the life of the character by calling that function of the SDK.
  virtual void ShowSDKLog(std::string_view /*functionName*/, const SdkRole& /*role*/) {}

  // Whether the SDK has an updater of its own, and the request to it.
  virtual bool IsUsLeBian() const { return false; }
  virtual void QueryUpdate(std::string_view /*tag*/) {}

  // Begins to record a voice message, and ends that.
  virtual void GotyeStartTalkTo(std::string_view /*tarName*/) {}
  virtual void GotyeStopTalk() {}

  platform::Action<int32_t /*code*/, bool /*flag*/, std::optional<std::string_view> /*text*/> sdkTipHandler;

 protected:
  void OnCreated() override;
};
