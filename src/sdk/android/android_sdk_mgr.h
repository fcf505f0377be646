#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "sdk/android/android_utils.h"
#include "sdk/platform_sdk_mgr.h"

class AndroidSdkMgr;

namespace sdk {
// What sets the manager of one channel apart.
struct AndroidChannel {
  std::string_view managerName;  // in the log lines of the push service
  bool hasGifts;
  // What the callback of a login gets.
  PlatformSdkMgr::Texts (*readLogin)(AndroidSdkMgr& manager);
};
}  // namespace sdk

// The SDK of an Android phone lies in the program's host. What each operation does there stands in the table
// of `sdk::AndroidOperation`. The host answers by messages to the driver object, which are rows of
// `sdk::HostMessage`.
class AndroidSdkMgr : public PlatformSdkMgr {
 public:
  AndroidSdkMgr();

  sdk::Value Call(const sdk::Operation& operation, const sdk::Values& arguments) override;

  // For whoever looks into the host's own log. A host without one costs only an error line.
  void WriteHostLog(std::string_view line);
  // A text that the host keeps. Empty, with an error line, if it has none of that name.
  static std::string GetStringFromJava(std::string_view key);
  // Where the host saves the picture that goes with a link to share.
  static std::string ShareImagePath();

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
