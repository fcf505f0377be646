/*
 * Sets one property of a material from a list of texts. SetMaterialProperty looks for the kind in
 * the table Properties, checks the number of texts and hands the name and the remaining values to
 * the function of that row.
 */
#include "resource/assembly/material_properties.h"

#include <span>
#include <string_view>

#include "foundation/text/value_parsers.h"
#include "resource/assembly/loaded_asset.h"

using namespace platform;

namespace {
using Values = std::span<const std::string>;

float ToFloat(const std::string& text) { return CommonUtils::GetValue<float>(text); }

void SetFloat(Material& material, const std::string& name, Values values) {
  material.SetFloat(name, ToFloat(values[0]));
}

void SetVector(Material& material, const std::string& name, Values values) {
  material.SetVector(name, {ToFloat(values[0]), ToFloat(values[1]), ToFloat(values[2]), ToFloat(values[3])});
}

// The values are the texture's path, offset and scale.
void SetTexture(Material& material, const std::string& name, Values values) {
  material.SetTexture(name, LoadedAsset<Texture>(values[0]));
  material.SetTextureOffset(name, {ToFloat(values[1]), ToFloat(values[2])});
  material.SetTextureScale(name, {ToFloat(values[3]), ToFloat(values[4])});
}

void SetKeywords(Material& material, const std::string&, Values values) {
  // The list replaces the material's keywords, so an empty list turns all of them off.
  material.keywords = {};
  for (const std::string& keyword : values) material.keywords.Set(keyword, true);
}

// The number stands where other kinds have their name: {"RQ", "2500"} is complete, and so the
// table asks for 0 values.
void SetRenderQueue(Material& material, const std::string& queue, Values) {
  material.SetRenderQueue(CommonUtils::GetValue<int32_t>(queue));
}

// The set functions index their values unchecked, so valueCount must cover what each one reads.
constexpr struct {
  std::string_view kind;
  size_t valueCount;
  void (*set)(Material& material, const std::string& name, Values values);
} Properties[] = {
    {"Float", 1, SetFloat},    {"Range", 1, SetFloat},    {"Color", 4, SetVector},
    {"Vector", 4, SetVector},  {"TexEnv", 5, SetTexture}, {"Keywords", 0, SetKeywords},
    {"RQ", 0, SetRenderQueue},
};
}  // namespace

void SetMaterialProperty(Material& material, const std::vector<std::string>& property) {
  for (const auto& [kind, valueCount, set] : Properties) {
    if (property.empty() || property[0] != kind) continue;
    // The 2 counts the kind and the name. A "Color" needs 2 + 4 = 6 texts, and more than that are
    // ignored.
    if (property.size() < 2 + valueCount)
      throw Error("a property {:?} needs {} texts, and has {}", kind, 2 + valueCount, property.size());
    return set(material, property[1], Values(property).subspan(2));
  }
}
