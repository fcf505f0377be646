#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The types of entities that the registry treats in a way of their own. `EntityConfig` has all types.
struct EntityNames : foundation::Names<EntityNames> {
  const std::string PLAYER_HEAD = Text(11224);       // begins the type of the player's own entity
  const std::string SHOW_PLAYER_HEAD = Text(11225);  // begins the type of his copy in previews
  const std::string ENTITY_TYPE_NAME_PERI = Text(11226);
  const std::string ENTITY_TYPE_NAME_FABAO = Text(11227);
  const std::string ENTITY_TYPE_NAME_UISHOWENTITY = Text(11228);
};
