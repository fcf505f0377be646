#pragma once

#include <string>

#include "platform/assets/bundle.h"
#include "platform/render/texture.h"

// The main asset of a downloaded bundle, which is its first. They unload the bundle, and leave nothing of it
// behind but the result.
namespace foundation {
// These two also raise if it is no text asset.
std::string TakeMainBytes(platform::Ref<platform::Bundle> bundle);
std::string TakeMainText(platform::Ref<platform::Bundle> bundle);
// Null if it is no texture.
platform::Ref<platform::Texture> TakeMainTexture(platform::Ref<platform::Bundle> bundle);
}  // namespace foundation
