#pragma once

#include <string>

#include "platform/assets/bundle.h"
#include "platform/render/texture.h"

// These operations take the main asset out of a downloaded bundle, which is its first. They unload the
// bundle, and leave nothing of it behind but the result.
namespace foundation {
// Both raise if the main asset is no text.
std::string TakeMainBytes(platform::Ref<platform::Bundle> bundle);
std::string TakeMainText(platform::Ref<platform::Bundle> bundle);
// Null if it is no texture.
platform::Ref<platform::Texture> TakeMainTexture(platform::Ref<platform::Bundle> bundle);
}  // namespace foundation
