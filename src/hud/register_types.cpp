#include "hud/register_types.h"

#include "hud/models/x_screen_shot.h"
#include "platform/script/binding.h"

namespace hud {
void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<XScreenShot, XContainer>("XScreenShot")
      .Method("Play", &XScreenShot::Play)
      .Method("Stop", &XScreenShot::Stop);
}
}  // namespace hud
