-- Follows its owner.

class("Pet", require "entities.Creature")
