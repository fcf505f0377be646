#pragma once

#include <string>
#include <string_view>

#include "support/script_test.h"
#include "world/entity/entity_creature.h"

namespace world {
// Creatures and their scripts, which tell every call: "Monster:OnDeath()". Their models are whole characters,
// but nothing of them can be seen.
class ScriptedCreaturesTest : public test::ScriptTest {
 protected:
  template <class T> using Ref = platform::Ref<T>;

  ScriptedCreaturesTest();

  // One that has come into the world. Scripts know it as `it`, and its table as `script`.
  static EntityCreature& Make(std::string_view type = "Monster");
  static ACTActor& GiveModel(EntityCreature& creature);
  // What this Lua expression gives, or why it fails.
  static std::string Ask(std::string_view expression);
  static void Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }
};
}  // namespace world
