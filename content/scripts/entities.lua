-- Which of the client's classes serves a type of entity. A type that isn't here gets no attributes. The
-- script of a type lies in entities/.

local CLIENT_CLASSES = {
  PlayerAccount = "EntityAccount",
  PlayerAvatar = "EntityPlayer",  -- the player's own; all others are of the type "Avatar"
  Avatar = "EntityCreature",
  Monster = "EntityCreature",
  NPC = "EntityCreature",
  Pet = "EntityCreature",
  SkillShowAvatar = "EntityCreature",
  Trap = "EntityCreature",
  ThrowObject = "EntityCreature",
  DropItem = "EntityStatic",
}

require "entities.BaseEntity"
for entityType, clientClass in pairs(CLIENT_CLASSES) do
  require("entities." .. entityType)
  LuaFacade.RegisterEntityType(entityType, clientClass)
end

-- Monsters come and go all the time. One that leaves waits, with its table, for the next of the same model.
LuaFacade.AddEntityTypePool("Monster", "model_id")
