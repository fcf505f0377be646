#pragma once

#include <cstddef>

#include "hud/numbers/float_curves.h"
#include "platform/script/lua_function_ref.h"
#include "platform/ui/image.h"

// Lets the image on its object float away for less than a second of real time. Then the image waits far off
// the screen. The unit of the way is the height that its sprite has at first, so images whose first sprite is
// the same stay together.
class XImageFloat final : public platform::Component {
 public:
  // Starts a bit above that local position. `onEnd` may let it float again. If a float still runs, that ends
  // without its own.
  void StartFloat(platform::Vector3 position, const hud::FloatPath& newPath,
                  const platform::LuaFunctionRef& onEnd = {});
  // Without `onEnd`.
  void Stop();
  void SetAlpha(float alpha) {
    if (image) image->SetColor({color.r, color.g, color.b, alpha});
  }

  bool isFloat = false;

 private:
  void OnCreated() override;
  void OnFrame() override;
  void Show(const hud::FloatStep& look);
  void End();

  platform::Ref<platform::Image> image;
  platform::Color color;  // of the layout
  float height = 10;      // until the image is known

  hud::FloatPath path;
  size_t step = 0;
  double lastStepTime = 0;  // real time, in seconds
  platform::Vector3 start;
  platform::LuaFunctionRef completion;
};
