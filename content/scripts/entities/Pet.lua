-- Follows its owner.

class("Pet", require "entities.BaseEntity")
