#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The types of entities that the registry treats in a way of their own.
struct EntityNames : foundation::Names<EntityNames> {
  const std::string PLAYER_HEAD = Text(11224);       // a name that begins so is that of the player's entity
  const std::string SHOW_PLAYER_HEAD = Text(11225);  // and one that begins so, of the one that previews show
  const std::string ENTITY_TYPE_NAME_PERI = Text(11226);
  const std::string ENTITY_TYPE_NAME_FABAO = Text(11227);
  const std::string ENTITY_TYPE_NAME_UISHOWENTITY = Text(11228);
};
