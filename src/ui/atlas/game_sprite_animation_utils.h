#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/scene/scene_object.h"
#include "ui/atlas/x_icon_anim.h"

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

  // Animated icons on that object: the sprites of a row of the config table icon_anim, over and over or once.
  // The colour is a row of the table color, or white if it has none. A failure is logged, and gives null.
  static platform::Ref<XIconAnim> AddIconAnim(platform::SceneObject& parent, int32_t iconAnimId,
                                              int32_t colorId, bool raycastTarget);
  static platform::Ref<XIconAnimOnce> AddIconAnimOnce(platform::SceneObject& parent, int32_t iconAnimId,
                                                      float seconds);
  // The same with any sprites.
  static platform::Ref<XIconAnim> AddIconAnim(platform::SceneObject& parent,
                                              const std::vector<std::string>& spriteNameList, int32_t colorId,
                                              bool raycastTarget);
  static platform::Ref<XIconAnimOnce> AddIconAnimOnce(platform::SceneObject& parent,
                                                      const std::vector<std::string>& spriteNameList,
                                                      float seconds);

  // For the `XIconAnim` on that object, if it has one: whether it plays, and how many frames each sprite
  // stays.
  static void PlayAnimation(const platform::SceneObject& go, bool animation);
  static void SetAnimationSpeed(const platform::SceneObject& go, int32_t speed);

  // Plays sprites on an atlas, in place of those before. `T` is a kind of `XIconAnimProxyBase`.
  template <class T>
  static platform::Ref<T> GetSpritesProxy(platform::SceneObject& atlas,
                                          const std::vector<std::string>& spriteNameList,
                                          const ui::FrameArea& frames) {
    if (const platform::Ref<T> before = atlas.Get<T>()) Destroy(before);
    const platform::Ref<T> proxy = atlas.Add<T>();
    proxy->SetSprites(spriteNameList, frames);
    return proxy;
  }
};
