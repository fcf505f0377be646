#pragma once

#include <string>
#include <string_view>

#include "act/actor/act_actor.h"
#include "combat/skill/casts_test.h"

namespace combat {
// The client decides all fights, and actions leave traps and thrown objects behind. Whoever casts one of the
// skills from 1 to 9 says its number, and `answers` can answer that. Models wait in the pool and come at
// once.
class SpawnsTest : public CastsTest {
 protected:
  static constexpr int32_t Shard = 2001, Snare = 2003;  // models

  SpawnsTest();

  // The last entity that came.
  static Ref<EntityCreature> Last();
  static bool IsHidden(const Ref<EntityCreature>& spawn);
};
}  // namespace combat
