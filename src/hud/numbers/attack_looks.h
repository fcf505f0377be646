#pragma once

#include <span>
#include <string>

#include "combat/data/attack_type.h"
#include "hud/numbers/art_keys.h"
#include "hud/numbers/float_curves.h"

namespace hud {
// What shows of an attack of that type: a word, a minus sign and the amount, each only if it is named here.
struct AttackLook {
  using Word = const std::string ArtWord::*;
  using Digits = const std::string ArtNumberType::*;

  AttackType type;
  Word word = nullptr;
  Word sign = nullptr;
  Digits digits = &ArtNumberType::NOTSHOW;
  FloatMode mode = FloatMode::Hit;
  AttackType onPlayer = type;  // shows in its place if the player himself is struck
  bool showsZero = true;
};

std::span<const AttackLook> GetAttackLooks();
// An unknown type looks like `NONE`.
const AttackLook& FindAttackLook(AttackType type);
}  // namespace hud
