#include "graphics/quality/shader_quality.h"

#include "platform/render/shader.h"

using namespace platform;

namespace {
struct Variant {
  ShaderQuality::Quality level;
  std::string_view keyword;
  int32_t detailLimit;
};
constexpr Variant Variants[] = {
    {ShaderQuality::Quality::High, "SHADER_QUALITY_HIGH", 1000},
    {ShaderQuality::Quality::Medium, "SHADER_QUALITY_MEDIUM", 400},
    {ShaderQuality::Quality::Low, "SHADER_QUALITY_LOW", 300},
};
}  // namespace

void ShaderQuality::EnableShaderKeyword(std::string_view keyword) {
  ShaderGlobals::Instance().keywords.Set(keyword, true);
}

void ShaderQuality::DisableShaderKeyword(std::string_view keyword) {
  ShaderGlobals::Instance().keywords.Set(keyword, false);
}

void ShaderQuality::OnChangeQualityLevel() {
  for (const auto& [level, keyword, detailLimit] : Variants) {
    if (level != QualityLevel()) {
      DisableShaderKeyword(keyword);
      continue;
    }
    EnableShaderKeyword(keyword);
    ShaderGlobals::Instance().detailLimit = detailLimit;
  }
}
