#pragma once

#include "ui/models/model_container.h"

// Shows the character that stands for the player on screens, in the clothes that he wears. The part only
// borrows him from his stage: the player's `ResetSkillShowAvater` has to bring him back before the part is
// destroyed, or he goes with it.
class PlayerModelComponent final : public ui::ModelContainer {
 public:
  PlayerModelComponent() : ModelContainer({.fxOrder = 0}) {}

  // Fetches the character and places him. At `scale` 1 he is as high as the part. Without a character nothing
  // happens.
  void SetStartSetting(Vector3 position, Vector3 euler, float scale);
};
