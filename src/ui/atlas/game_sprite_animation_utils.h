#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/scene/scene_object.h"

// Animations that are made of the sprites of an atlas.
struct GameSpriteAnimationUtils {
  static constexpr std::string_view HOLDER_NAME = "Animation";

  // Gives a new child of that size, whose upper left corner lies on the pivot of the parent. It shows a
  // sprite in each frame, over and over, from when their atlas is there; a name that stands in the list twice
  // makes its sprite stay twice as long. Null if the first name is empty. Raises for an empty list.
  static platform::Ref<platform::SceneObject> AddAnimation(platform::SceneObject& parent,
                                                           std::vector<std::string> spriteNameList,
                                                           float width, float height);
  // Pauses it, or lets it go on.
  static void SetSpritePlayerAnimation(const platform::SceneObject& holder, bool animation);
};
