#pragma once

#include <string_view>
#include <vector>

#include "engine/core/entity/entity_mgr.h"
#include "support/script_test.h"
#include "world/entity/entity_player.h"

namespace world {
// A world for the player, with a main camera. The table of each entity records all that is called in it:
// "PlayerAvatar:OnEnterWorld()".
class PlayersTest : public test::ScriptTest {
 protected:
  using SceneObject = platform::SceneObject;
  template <class T> using Ref = platform::Ref<T>;

  PlayersTest();

  // The player comes, and once more if he is there.
  Ref<EntityPlayer> Enter();
  void Leave() { registry.DestroyEntity(PlayerId); }
  Ref<EntityCreature> MakeMonster() const;
  // Nobody knows what it looks like, and its first steps are done.
  static void GiveModel(EntityCreature& creature);

  // The server calls the player.
  static void Call(std::string_view method, const platform::Value& argument);
  // The problems in the log, without what isn't built yet.
  std::vector<std::string> TakeProblems();
  // What the message log has got since the last call.
  std::string TakeMessages();

  static constexpr uint32_t PlayerId = EntityMgr::ClientEntityIDMax + 1;
  EntityMgr& registry = EntityMgr::Instance();

 private:
  size_t readMessages = 0;
};
}  // namespace world
