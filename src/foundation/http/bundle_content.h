#pragma once

#include <string>

#include "platform/net/web_request.h"

// The main asset of a downloaded bundle, which is its first. They raise unless the request has brought a
// bundle, and leave nothing of it behind but the result.
namespace foundation {
// These two also raise if it is no text asset.
std::string TakeMainBytes(platform::WebRequest& request);
std::string TakeMainText(platform::WebRequest& request);
// Null if it is no texture.
platform::Ref<platform::Texture> TakeMainTexture(platform::WebRequest& request);
}  // namespace foundation
