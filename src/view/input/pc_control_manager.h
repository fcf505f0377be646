#pragma once

#include <map>
#include <string>

#include "foundation/text/a10001.h"
#include "platform/input/keyboard.h"
#include "platform/scene/scene_object.h"

// The player's keys: they push the move stick, and zoom. While the stick on the screen is held, only that
// counts.
class PCControlManager {
 public:
  // Looks at the keys, once in each frame. Nothing happens without a player.
  void PlayerKeyboardCtrl();

  // The real time at which each skill key went down last. The keys cast nothing.
  std::map<platform::Key, double> keyCodeDict;

 private:
  void NoteSkillKeys();
  bool IsTyping();

  const std::string Vertical = a10001::GetString(11130);
  const std::string Horizontal = a10001::GetString(11131);
  // What had the focus at the last look, and whether it is a text field.
  platform::Ref<platform::SceneObject> hasSelectedGameObject;
  bool hasInputFieldComponent = false;
};
