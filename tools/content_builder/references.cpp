#include "tools/content_builder/references.h"

#include "foundation/text/text_utils.h"
#include "platform/core/error.h"

namespace builder {
namespace {
using platform::Error, platform::Map, platform::Value;

constexpr std::string_view BundleSuffixId = "110002";
constexpr std::string_view FolderSuffixId = "11188";
constexpr std::string_view ShaderBundleId = "11191";
}  // namespace

std::string References::To(std::string_view path, std::string_view extension) {
  if (path.empty()) return "";
  const auto asset = index.assets.find(path);
  if (asset == index.assets.end()) throw Error("there is no asset {}", path);
  if (asset->second.extension != extension) throw Error("{} is no {}", path, extension);
  bundles.push_back(asset->second.bundle);
  return asset->second.bundle;
}

std::string References::ToMaterial(std::string_view path) {
  if (path != "Default-Diffuse" && path != "Default-Particle") return To(path, ".mat");
  bundles.push_back(Text(ShaderBundleId));
  return std::string(path);
}

std::string References::ToShader(std::string_view name) {
  DescriptionOf(name);
  bundles.push_back(Text(ShaderBundleId));
  const std::string folder = foundation::ReplaceAll(Text(ShaderBundleId), Text(FolderSuffixId), "$");
  return folder + std::string(name) + Text(BundleSuffixId);
}

const Map& References::DescriptionOf(std::string_view shader) const {
  const Value* description = index.shaders.Find(shader);
  if (!description) throw Error("the shader bundle has no {}", shader);
  return *description->GetIf<Map>();
}
}  // namespace builder
