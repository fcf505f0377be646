#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "sdk/android/android_sdk_mgr.h"

namespace sdk {
// What the host tells an Android manager, besides the results of its calls.
struct HostMessage {
  static std::span<const HostMessage> All();

  void Take(AndroidSdkMgr& manager, const std::optional<std::string>& text) const;

  std::string_view name;
  std::string_view line;  // for the game's log, with "{0}" for the message's text
  void (*react)(AndroidSdkMgr& manager, const HostMessage& message, PlatformSdkMgr::Text text) = nullptr;
  std::string_view hostLine = "";  // for the host's log
};
}  // namespace sdk
