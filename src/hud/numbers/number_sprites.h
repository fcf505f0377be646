#pragma once

#include <array>
#include <unordered_map>

#include "hud/numbers/attack_looks.h"
#include "platform/ui/image.h"

namespace hud {
// The images of a layout that have the sprites for an attack. Null for what that does not show, or the layout
// lacks.
struct AttackSprites {
  platform::Ref<platform::Image> word, sign;
  std::array<platform::Ref<platform::Image>, 10> digits;
};

class NumberSprites {
 public:
  // From two panels whose images are named by the keys, behind a prefix. What is missing costs a line.
  void Collect(const platform::SceneObject& digits, const platform::SceneObject& words);
  const AttackSprites& Of(AttackType type) const { return sprites.at(&FindAttackLook(type)); }

 private:
  std::unordered_map<const AttackLook*, AttackSprites> sprites;
};
}  // namespace hud
