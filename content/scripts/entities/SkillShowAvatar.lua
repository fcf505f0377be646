-- The player's copy, which shows skills in the preview. The client makes it, and tells its class.

class("SkillShowAvatar", require "entities.Avatar").NAME_PLATE = false
