#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "act/actor/pooled_characters_test.h"
#include "engine/core/entity/entity_mgr.h"
#include "support/script_test.h"
#include "world/entity/entity_creature.h"

namespace world {
// Creatures of all types, with the models of the content. Their script records what it hears, but for
// attributes. A test can answer each call:
//   Run("function hooks.OnDeath(creature) LuaFacade.DestroyEntity(creature.id) end");
// and what the global functions of the interface are told, such as "CSCALL_CONTROL_UI":
//   Run("function news.CONTROL_UI(isShown, part) Record('interface', isShown, part) end");
class CreaturesTest : public act::PooledCharactersTest {
 protected:
  using Value = platform::Value;
  using Attributes = std::vector<std::pair<std::string_view, Value>>;

  CreaturesTest();
  ~CreaturesTest() override;

  // As the servers announce it, at (2, 0, 0). With a tag a monster, an NPC or an avatar goes to its pool in
  // the end, and may come from there. Null if it ends at once.
  Ref<EntityCreature> Arrive(std::string_view type, const Attributes& attributes = {}, uint32_t tag = 0);
  // As the client makes its own.
  static Ref<EntityCreature> Make(std::string_view type);
  static void Leave(const Ref<EntityCreature>& creature);
  static void Set(const Ref<EntityCreature>& creature, std::string_view attribute, const Value& value);
  // Gives it a model, and waits for that.
  static void Dress(const Ref<EntityCreature>& creature, int32_t model);

  // `TakeLog` without calls of a server that isn't there.
  std::vector<std::string> TakeProblems();
  // Scripts know the last creature that was made as `it`.
  static void Run(std::string_view script);
  // What these Lua expressions give, or why they fail.
  static std::string Ask(std::string_view expressions);
  static std::vector<std::string> TakeCalls() { return test::ScriptTest::TakeCalls(); }

  static EntityMgr& Registry() { return EntityMgr::Instance(); }

 private:
  uint32_t lastId = EntityMgr::ClientEntityIDMax;
};
}  // namespace world
