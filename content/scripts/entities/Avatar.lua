-- Another player's character.

class("Avatar", require "entities.BaseEntity")
