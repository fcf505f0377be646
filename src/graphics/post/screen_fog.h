/*
 * Declares a playable effect that has no fields of its own, since what it changes lies in the
 * shared `SceneLook`.
 */
#pragma once

#include "graphics/post/playable_base.h"
#include "graphics/post/post_effect_parameters.h"

// Changes the fog of the scene.
class ScreenFog final : public PlayableBase {
 public:
  void Play(const ScreenFogParameter& start, const ScreenFogParameter& end, float duration,
            const platform::Action<>& finish, bool disableOnPlayFinish);
};
