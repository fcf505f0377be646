/*
 * Moves the fog colour and distances of the shared `SceneLook` from one record to another while
 * `PlayBase` supplies the progress.
 */
#include "graphics/post/screen_fog.h"

#include "platform/render/scene_look.h"

using namespace platform;

void ScreenFog::Play(const ScreenFogParameter& start, const ScreenFogParameter& end, float duration,
                     const Action<>& finish, bool disableOnPlayFinish) {
  const auto move = [start, end](float progress) {
    SceneLook& look = SceneLook::Instance();
    look.fogColor = Lerp(start.color, end.color, progress);
    look.fogStart = Lerp(start.start, end.start, progress);
    look.fogEnd = Lerp(start.end, end.end, progress);
  };
  // `Unowned` fits because `move` holds copies of both records and does not use `this`.
  PlayBase(Action<float>::Unowned(move), duration, finish, disableOnPlayFinish);
}
