/*
 * Passes a change of level to each proxy that `Scenes::FindAll` finds; the proxies read the new
 * level themselves.
 */
#include "graphics/post/post_effect_quality.h"

#include "graphics/post/post_effect_proxy.h"
#include "platform/scene/scene.h"

using namespace platform;

void PostEffectQuality::OnChangeQualityLevel() {
  for (const Ref<PostEffectProxy>& proxy : Scenes::FindAll<PostEffectProxy>()) proxy->OnChangeQualityLevel();
}
