#include "graphics/post/post_effect_quality.h"

#include "graphics/post/post_effect_proxy.h"
#include "platform/scene/scene.h"

void PostEffectQuality::OnChangeQualityLevel() {
  for (const auto& proxy : platform::Scenes::FindAll<PostEffectProxy>()) proxy->OnChangeQualityLevel();
}
