#pragma once

#include <string>
#include <string_view>

#include "world/entity/creatures_test.h"
#include "world/entity/entity_player.h"

namespace world {
// The player among creatures.
class PlayersTest : public CreaturesTest {
 protected:
  PlayersTest();

  // Lets the player enter the world, also if he is there.
  static Ref<EntityPlayer> Enter();
  // As the server calls the player.
  static void Call(std::string_view method, const Value& argument);
  // What the message log has got since the last call.
  std::string TakeMessages();

  static constexpr uint32_t PlayerId = 5000;

 private:
  size_t readMessages = 0;
};
}  // namespace world
