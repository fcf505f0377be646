#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/scene/component.h"

// The player's character, as the SDK's operator hears of it. All are texts, and those that nobody knows stay
// empty.
struct SdkRole {
  std::string roleId, roleName, roleLevel, vipLevel;
  std::string serverId, serverName, diamond, guildName, createTime;
  std::string professionid{}, guildDbid{}, pos{}, guidePos{}, rolePower{}, friendList{};
};

// The one way to the platform's SDK, on the driver object. This base serves every build that has none.
class PlatformSdkMgr : public platform::Component {
 public:
  // The one that was created last. Null until start-up has added one.
  static platform::Ref<PlatformSdkMgr> Instance();

  virtual std::string GetChannelId() const;
  virtual std::string GetUserId() const { return {}; }
  virtual std::string GetGameId() const { return {}; }
  virtual std::string GetAppId() const { return {}; }
  virtual std::string GetIOSGameVersion() const { return {}; }
  virtual std::string GetIOSDeviceUUId() const { return {}; }

  // Without a host that could start the game again, it only quits.
  virtual void RestartGame();
  // The player has pressed the back key.
  virtual void ExitSdk() { sdkTipHandler(0, true, std::nullopt); }

  // The function is one of the host's, which reports an event in the life of that character.
  virtual void ShowSDKLog(std::string_view /*functionName*/, const SdkRole& /*role*/) {}

  // Whether the host has an updater of its own, and the question to it.
  virtual bool IsUsLeBian() const { return false; }
  virtual void QueryUpdate(std::string_view /*tag*/) {}

  platform::Action<int32_t /*code*/, bool /*flag*/, std::optional<std::string_view> /*text*/> sdkTipHandler;

 protected:
  void OnCreated() override;
};
