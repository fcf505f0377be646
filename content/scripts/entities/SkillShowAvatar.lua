-- The player's copy, which shows skills in the preview. The client makes it.

class("SkillShowAvatar", require "entities.BaseEntity")
