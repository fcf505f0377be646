#pragma once

#include <string_view>

namespace standin {
// The host of an Android phone with the platform's SDK, and a player who agrees to everything: whoever logs
// in, pays, shares or asks for a permission hears of the success in a later frame. `HostRecorder` notes the
// calls.
struct SdkHost {
  // What a login brings.
  static constexpr std::string_view ChannelCode = "main-channel", Uid = "u-70031",
                                    ProductCode = "vorn-product", Token = "tk-5f0c9a77e1";

  static constexpr std::string_view Config = "com.valtrin.utils.Config", Utils = "com.perusa.Utils";

  // Call it once the client has started, before it boots.
  static void Install();
};
}  // namespace standin
