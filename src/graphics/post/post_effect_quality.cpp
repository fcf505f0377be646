#include "graphics/post/post_effect_quality.h"

#include <utility>

#include "graphics/post/post_effect_proxy.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene.h"

using namespace platform;

namespace {
struct Level {
  PostEffectQuality::Quality quality = PostEffectQuality::Quality::High;
};
}  // namespace

PostEffectQuality::Quality PostEffectQuality::QualityLevel() { return Singleton<Level>().quality; }

void PostEffectQuality::SetQualityLevel(Quality level) {
  if (std::exchange(Singleton<Level>().quality, level) == level) return;
  for (const Ref<PostEffectProxy>& proxy : Scenes::FindAll<PostEffectProxy>()) proxy->OnChangeQualityLevel();
}
