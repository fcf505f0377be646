#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "support/world.h"
#include "world/entity/entity_player.h"

namespace bench {
// Two hundred people of the content on a meadow, in pairs of enemies who keep their places, and a player who
// sees them all.
class Battle {
 public:
  // Who decides their casts. With `Nobody` they only stand.
  enum class Judge { Nobody, Server, Client };
  explicit Battle(Judge judge);

  // In 30 frames each of them casts, and strikes the other one of his pair.
  void PlaySecond();
  // Whether they really do. The server's blows cost nothing here: their hit points would come by themselves.
  bool IsFierce() const;

  static constexpr int Fighters = 200;

 private:
  using Fighter = platform::Ref<EntityCreature>;

  static constexpr int Frames = 30;  // in a second

  // What the servers say of one of them, as it comes off the line.
  struct Told {
    std::string cast, action, hit;
  };

  void MakeFighters();
  void LearnWhatIsTold();
  void Fight(int frame);

  const World world;
  const Judge judge;
  std::vector<Fighter> fighters;  // each pair in a row
  std::vector<Told> told;
};
}  // namespace bench
