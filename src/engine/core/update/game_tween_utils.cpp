/*
 * Owns the running fades and steps them from a frame callback that the constructor registers.
 * AddTween only appends to the list; Step advances the fades and destroys the ended ones.
 */
#include "engine/core/update/game_tween_utils.h"

#include "engine/core/update/update_register.h"
#include "foundation/text/a10001.h"
#include "platform/core/singleton.h"

using namespace platform;

namespace {
struct TweenNames : foundation::Names<TweenNames> {
  const std::string update = Text(20006);
};
}  // namespace

GameTweenUtils& GameTweenUtils::instance() { return Singleton<GameTweenUtils>(); }

GameTweenUtils::GameTweenUtils() {
  UpdateRegister::GetInstance().RegisterUpdate<&GameTweenUtils::Step>(TweenNames::Instance().update, this);
}

void GameTweenUtils::AddTween(SceneObject& object, float target, float delaySeconds, float seconds,
                              Color color, GameTweenType type) {
  // The fade's timer holds its address, so each fade lives in its own allocation and stays put
  // when the vector grows. If its constructor raises, the list is unchanged.
  tweens.push_back(std::make_unique<GameTween>(object, target, delaySeconds, seconds, color, type));
}

// The fade that moves up into the place of an ended one sits this frame out.
void GameTweenUtils::Step() {
  for (size_t place = 0; place < tweens.size(); ++place) {
    tweens[place]->Step();
    if (tweens[place]->isEnd) tweens.erase(tweens.begin() + place);
  }
}
