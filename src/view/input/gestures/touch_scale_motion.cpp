#include "view/input/gestures/touch_scale_motion.h"

#include "config/lookups/global_params_helper.h"
#include "engine/core/cache/local_cache.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/number_text.h"
#include "platform/math/scalar.h"

using namespace platform;

namespace {
constexpr std::string_view CacheId = "TouchCameraScale";
using CacheEntry = std::vector<std::string>;  // of one number

std::optional<float> ReadRememberedScale() {
  const std::optional<CacheEntry> entry = LocalCache::Read<CacheEntry>(CacheId);
  if (!entry) return std::nullopt;
  const std::string text = entry->empty() ? "" : entry->front();
  const std::optional<float> scale = foundation::TryParseNumber<float>(text);
  if (scale && *scale >= 0 && *scale <= 1) return scale;
  LoggerHelper::Error("the zoom that the player chose last reads \"{0}\"", text);
  return std::nullopt;
}
}  // namespace

TouchScaleMotion::TouchScaleMotion(View nearest)
    : nearest(nearest),
      farthest(nearest),
      scale(global_params_helper::GetFloats<1>(GlobalParamId::touches_camera_default_rate)[0]) {}

void TouchScaleMotion::OnStart(View farthest, bool keepScale) {
  this->farthest = farthest;
  isTouching = false;
  if (!keepScale) {
    scale = 1;
    Remember();
  } else if (!hasLooked) {
    scale = ReadRememberedScale().value_or(scale);
  }
  hasLooked = true;
}

void TouchScaleMotion::ZoomTo(float distance) {
  if (!HasRoom()) return;
  scale = Clamp01((distance - nearest.distance) / (farthest.distance - nearest.distance));
}

void TouchScaleMotion::End() {
  if (!isTouching) return;
  isTouching = false;
  Remember();
}

void TouchScaleMotion::Remember() const {
  LocalCache::Write(CacheId, CacheEntry{foundation::NumberText(scale)}, CacheLevel::Permanent);
}

TouchScaleMotion::View TouchScaleMotion::GetView() const {
  if (!HasRoom()) return farthest;
  const float turn = SignedDegrees(WrapDegrees(nearest.pitch - farthest.pitch));
  return {Lerp(nearest.distance, farthest.distance, scale), farthest.pitch + turn * (1 - scale)};
}
