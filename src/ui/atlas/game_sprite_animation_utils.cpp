/*
 * Puts animations made of atlas sprites on scene objects. AddAnimation makes a child with a
 * SpritePlayer, while the icon calls use a component on the object itself, the one that is there
 * or a new one. Calls with a row id look up the names and go on to the overload that takes a list.
 * The calls that pause or change speed find the component again, and do nothing if the object has
 * none.
 */
#include "ui/atlas/game_sprite_animation_utils.h"

#include <utility>

#include "config/lookups/icon_lookups.h"
#include "engine/core/constants/color_define.h"
#include "ui/atlas/sprite_player.h"

using namespace platform;

namespace {
// Null, with an error line, for a row that the table lacks.
const std::vector<std::string>* FindNames(int32_t iconAnimId) {
  const std::vector<std::string>* names = nullptr;
  // When GetIcons throws, the assignment does not happen, so the null from above tells the callers
  // that there is nothing to show. Otherwise the pointer leads to the list of the table itself,
  // not to a copy.
  RunLogged("an animated icon", [&] { names = &icon_anim_helper::GetIcons(iconAnimId); });
  return names;
}
}  // namespace

Ref<SceneObject> GameSpriteAnimationUtils::AddAnimation(SceneObject& parent,
                                                        std::vector<std::string> spriteNameList, float width,
                                                        float height) {
  // This must come before front(), which needs an element. An empty list counts as a mistake, but
  // an empty first name only means no animation.
  if (spriteNameList.empty()) throw Error("an animation needs a sprite");
  if (spriteNameList.front().empty()) return nullptr;
  const Ref<SceneObject> holder = SceneObject::Create(HOLDER_NAME, parent);
  UiRect& rect = UiRect::Of(*holder);
  rect.SetAnchorMin({0, 1});
  rect.SetAnchorMax({0, 1});
  rect.SetPivot({0, 1});
  rect.SetSizeDelta({width, height});
  holder->GetTransform().SetLocalPosition(Vector3::Zero);
  // The size is set before this, since SpritePlayer takes the area for its frames from the
  // rectangle of the holder, and may do so during this call if the table and the atlas are there
  // already.
  holder->Add<SpritePlayer>()->Play(std::move(spriteNameList));
  return holder;
}

void GameSpriteAnimationUtils::SetSpritePlayerAnimation(const SceneObject& holder, bool animation) {
  // This works before the atlas is there too: the player keeps the value and gives it to its proxy
  // later.
  if (const Ref<SpritePlayer> player = holder.Get<SpritePlayer>()) player->SetAnimation(animation);
}

Ref<XIconAnim> GameSpriteAnimationUtils::AddIconAnim(SceneObject& parent, int32_t iconAnimId, int32_t colorId,
                                                     bool raycastTarget) {
  const std::vector<std::string>* names = FindNames(iconAnimId);
  return names ? AddIconAnim(parent, *names, colorId, raycastTarget) : nullptr;
}

Ref<XIconAnim> GameSpriteAnimationUtils::AddIconAnim(SceneObject& parent,
                                                     const std::vector<std::string>& spriteNameList,
                                                     int32_t colorId, bool raycastTarget) {
  // A second call changes the icon that is there and does not lay another over it.
  const Ref<XIconAnim> icon = parent.GetOrAdd<XIconAnim>();
  icon->SetSprites(spriteNameList, ColorDefine::GetColorById(colorId), raycastTarget);
  return icon;
}

Ref<XIconAnimOnce> GameSpriteAnimationUtils::AddIconAnimOnce(SceneObject& parent, int32_t iconAnimId,
                                                             float seconds) {
  const std::vector<std::string>* names = FindNames(iconAnimId);
  return names ? AddIconAnimOnce(parent, *names, seconds) : nullptr;
}

Ref<XIconAnimOnce> GameSpriteAnimationUtils::AddIconAnimOnce(SceneObject& parent,
                                                             const std::vector<std::string>& spriteNameList,
                                                             float seconds) {
  const Ref<XIconAnimOnce> icon = parent.GetOrAdd<XIconAnimOnce>();
  icon->SetSprites(spriteNameList, seconds);
  return icon;
}

void GameSpriteAnimationUtils::PlayAnimation(const SceneObject& go, bool animation) {
  // XIconAnimOnce is a kind of XIcon but not of XIconAnim, so an icon that plays once is not
  // reached here.
  if (const Ref<XIconAnim> icon = go.Get<XIconAnim>()) icon->SetPlayAnimation(animation);
}

void GameSpriteAnimationUtils::SetAnimationSpeed(const SceneObject& go, int32_t speed) {
  if (const Ref<XIconAnim> icon = go.Get<XIconAnim>()) icon->SetSpeed(speed);
}
