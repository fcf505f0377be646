#include "platform/assets/asset_kinds.h"

#include "platform/assets/text_asset.h"
#include "platform/render/texture.h"

namespace platform {
namespace {
constexpr AssetKind Kinds[] = {
    {"text", [](SharedBytes blob) -> Ref<Asset> { return TextAsset::Create(std::string(blob.view)); }},
    {"texture", [](SharedBytes blob) -> Ref<Asset> { return Texture::FromImage(std::move(blob)); }},
};
}  // namespace

const AssetKind& AssetKind::Named(std::string_view name) {
  for (const AssetKind& kind : Kinds) {
    if (kind.name == name) return kind;
  }
  throw Error("{:?} is no kind of asset", name);
}
}  // namespace platform
