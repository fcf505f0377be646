#pragma once

#include "act/system/act_system_driver.h"
#include "engine/start/bare_driver.h"
#include "support/world.h"
#include "world/entity/entity_player.h"

namespace bench {
// Monsters on a long road, and the player at its beginning. Fifty are 10 m away and the others 100 m, all to
// the north.
struct Road {
  Road();

  const World world;
  const platform::Ref<engine::BareDriver> driver = engine::BareDriver::Create();
  const platform::Ref<ACTSystemDriver> models =
      platform::SceneObject::Create("system")->Add<ACTSystemDriver>();
  EntityPlayer player;
};
}  // namespace bench
