#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "sdk/android/android_utils.h"
#include "sdk/platform_sdk_mgr.h"

namespace sdk {
// What sets the manager of one channel apart.
struct AndroidChannel {
  std::string_view managerName;  // in the log lines of the push service
  bool hasGifts;
  // What the callback of a login gets.
  PlatformSdkMgr::Texts (*readLogin)(PlatformSdkMgr& manager);
};
}  // namespace sdk

// The SDK of an Android phone lies in the program's host. Most operations are a call or a value there
// (host_operations.cpp), the others do more (own_operations.cpp). The host answers by messages to the driver
// object (host_message.cpp).
class AndroidSdkMgr : public PlatformSdkMgr {
 public:
  AndroidSdkMgr();

  sdk::Value Call(const sdk::Operation& operation, const sdk::Values& arguments) override;

  // A text that the host keeps. Empty, with an error line, if it has none of that name.
  static std::string GetStringFromJava(std::string_view key);

  const sdk::AndroidChannel& channel;
  std::string UserID;         // from the login response
  bool hasInitVoice = false;  // the voice chat was wanted, so it must be ended
  std::unique_ptr<AndroidUtils> utils;

 protected:
  explicit AndroidSdkMgr(const sdk::AndroidChannel& channel) : channel(channel) {}

  void OnCreated() override;
};

// That of the overseas channel.
class AndroidUsSdkMgr final : public AndroidSdkMgr {
 public:
  AndroidUsSdkMgr();
};
