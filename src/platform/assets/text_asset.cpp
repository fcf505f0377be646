/*
 * Keeps the bytes as they came and leaves out a byte order mark only when the text is asked for.
 */
#include "platform/assets/text_asset.h"

#include "platform/data/byte_order_mark.h"

namespace platform {
Ref<TextAsset> TextAsset::Create(std::string bytes) {
  return Store(std::unique_ptr<TextAsset>(new TextAsset(std::move(bytes))));
}

TextAsset::TextAsset(std::string bytes) : Asset(""), bytes(std::move(bytes)) {}

// A view, so copy it before the asset is destroyed.
std::string_view TextAsset::GetText() const { return AfterByteOrderMark(bytes); }
}  // namespace platform
