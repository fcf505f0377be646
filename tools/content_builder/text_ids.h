#pragma once

#include <string_view>

// The ids of texts that several files of the builder ask for.
namespace builder {
constexpr std::string_view BundleSuffixId = "110002";
constexpr std::string_view ShaderBundleId = "11191";
constexpr std::string_view FontBundleId = "167";  // and the key of its Unicode font
constexpr std::string_view PlainFontId = "168";   // the key of its other font
constexpr std::string_view DescribedKindId = "170";
}  // namespace builder
