#pragma once

#include <vector>

#include "hud/numbers/x_damage_item.h"

// A number: a row of sprites that float as one. They don't hang on its object.
class XDamageGrid final : public platform::Component {
 public:
  // All pieces scale about `middle`.
  void Show(platform::Vector3 middle, const hud::FloatPath& path) const;
  bool IsShown() const;
  void Hide() const;

  std::vector<platform::Ref<XDamageItem>> items;  // from left to right
  bool isPlayer = false;                          // the player's losses are apart from others'
};
