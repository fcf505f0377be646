#pragma once

#include <cstddef>
#include <span>

#include "combat/data/attack_type.h"
#include "hud/numbers/float_curves.h"
#include "platform/script/lua_function_ref.h"
#include "platform/ui/image.h"

// Lets the image on its object float away for less than a second of real time. Then the image waits far off
// the screen. The unit of the way is the height that its sprite has at first, so images whose first sprite is
// the same stay together.
class XImageFloat final : public platform::Component {
 public:
  struct Cause {
    AttackType type;  // an unknown one floats as an ordinary hit
    bool isLeft;      // the struck one stands left of his attacker, so that the image goes there
    bool isPlayer;    // the player is struck, whose numbers always go left
  };

  // Starts a bit above that local position. `onEnd` may let it float again. If a float still runs, that ends
  // without its own.
  void StartFloat(platform::Vector3 position, const Cause& cause, const platform::LuaFunctionRef& onEnd = {});
  // Without `onEnd`.
  void Stop();
  void SetAlpha(float alpha);

  bool isFloat = false;

 private:
  void OnCreated() override;
  void OnFrame() override;
  void Show(const hud::FloatStep& look);
  void End();

  platform::Ref<platform::Image> image;
  platform::Color color;  // of the layout
  float height = 10;      // until the image is known

  std::span<const hud::FloatStep> curve;
  size_t step = 0;
  float lastStepTime = 0;  // real time, in seconds
  platform::Vector3 start;
  bool goesLeft = false;
  platform::LuaFunctionRef completion;
};
