#include "hud/numbers/attack_looks.h"

#include <algorithm>
#include <iterator>

namespace {
using hud::FloatMode;
using Word = ArtWord;
using Digits = ArtNumberType;

constexpr hud::AttackLook AttackLooks[] = {
    {.type = AttackType::NONE},
    {.type = AttackType::ATTACK_HIT,
     .sign = &Word::HIT_NEGATIVE,
     .digits = &Digits::HIT,
     .onPlayer = AttackType::GET_HIT,
     .showsZero = false},
    {.type = AttackType::ATTACK_CRITICAL,
     .word = &Word::CRITICAL,
     .sign = &Word::CRITICAL_NEGATIVE,
     .digits = &Digits::CRITICAL,
     .mode = FloatMode::Critical,
     .showsZero = false},
    {.type = AttackType::ATTACK_STRIKE},
    {.type = AttackType::ATTACK_MISS, .word = &Word::MISS},
    {.type = AttackType::TREAT, .word = &Word::TREAT, .digits = &Digits::TREAT, .mode = FloatMode::Heal},
    {.type = AttackType::PARRY, .word = &Word::PARRY},
    {.type = AttackType::DEADLY,
     .word = &Word::DEADLY,
     .sign = &Word::DEADLY_NEGATIVE,
     .digits = &Digits::DEADLY},
    {.type = AttackType::ABSORB, .word = &Word::ABSORB},
    {.type = AttackType::INVINCIBLE, .word = &Word::INVINCIBLE},
    {.type = AttackType::GET_HIT,
     .sign = &Word::GET_HIT_NEGATIVE,
     .digits = &Digits::GET_HIT,
     .showsZero = false},
    {.type = AttackType::PET_HIT,
     .word = &Word::PET,
     .sign = &Word::PET_NEGATIVE,
     .digits = &Digits::PET_HIT},
    {.type = AttackType::TREASURE_HIT,
     .word = &Word::TREASURE,
     .sign = &Word::TREASURE_NEGATIVE,
     .digits = &Digits::TREASURE_HIT},
    {.type = AttackType::UNYIELDING, .word = &Word::UNYIELDING},
    {.type = AttackType::BACKFIRE,
     .word = &Word::BACKFIRE,
     .sign = &Word::GET_HIT_NEGATIVE,
     .digits = &Digits::GET_HIT},
};
}  // namespace

std::span<const hud::AttackLook> hud::GetAttackLooks() { return AttackLooks; }

const hud::AttackLook& hud::FindAttackLook(AttackType type) {
  const auto* const look = std::ranges::find(AttackLooks, type, &AttackLook::type);
  return look != std::end(AttackLooks) ? *look : AttackLooks[0];
}
