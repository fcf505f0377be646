#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The types of entities, as definitions, registry and scripts spell them. Avatar and dummy are named like
// their layers.
struct EntityConfig : foundation::Names<EntityConfig> {
  const std::string ENTITY_TYPE_NAME_AVATAR = Text(456);
  const std::string ENTITY_TYPE_NAME_ACCOUNT = Text(11326);
  const std::string ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR = Text(457);
  const std::string ENTITY_TYPE_NAME_PLAYER_AVATAR = Text(458);
  const std::string ENTITY_TYPE_NAME_DUMMY = Text(459);
  const std::string ENTITY_TYPE_NAME_MONSTER = Text(11327);
  const std::string ENTITY_TYPE_NAME_NPC = Text(11328);
  const std::string ENTITY_TYPE_NAME_CLIENT_DROP_ITEM = Text(460);
  const std::string ENTITY_TYPE_NAME_DROP_ITEM = Text(461);
  const std::string ENTITY_TYPE_NAME_PET = Text(11329);
  const std::string ENTITY_TYPE_NAME_PUPPET = Text(462);
  const std::string ENTITY_TYPE_NAME_GROUND_VEHICLE = Text(463);
  const std::string ENTITY_TYPE_NAME_AIR_VEHICLE = Text(464);
  const std::string ENTITY_TYPE_NAME_PREVIEW = Text(465);
  const std::string ENTITY_TYPE_NAME_CHEST = Text(466);
  const std::string ENTITY_TYPE_NAME_DUEL_CHEST = Text(467);
  const std::string ENTITY_TYPE_NAME_PORTAL = Text(468);
  const std::string ENTITY_TYPE_NAME_COMBAT_PORTAL = Text(469);
  const std::string ENTITY_TYPE_NAME_AGENT = Text(470);
  const std::string ENTITY_TYPE_NAME_TRAP = Text(471);
  const std::string ENTITY_TYPE_NAME_THROWOBJECT = Text(472);
  const std::string ENTITY_TYPE_NAME_SKILL_SHOW_AVATAR = Text(473);
  const std::string ENTITY_TYPE_NAME_FABAO = Text(474);
  const std::string ENTITY_TYPE_NAME_PERI = Text(475);
  const std::string ENTITY_TYPE_NAME_UISHOWENTITY = Text(476);
  const std::string ENTITY_TYPE_NAME_FAKE_PEOPLE = "FakePeople";
};
