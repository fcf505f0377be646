#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "support/world.h"
#include "world/entity/entity_player.h"

namespace bench {
// Starts what creatures of the content need, in a `World`. Their scripts do nothing.
void StartGame();

// Two hundred people of the content on a meadow, in pairs of enemies who keep their places, and a player who
// sees them all.
class Battle {
 public:
  // Who decides the casts. With `Nobody` the fighters only stand.
  enum class Judge { Nobody, Server, Client };
  explicit Battle(Judge judge);

  // 30 frames, in which each fighter casts and strikes the other one of his pair.
  void PlaySecond();
  // Whether the fighters really cast and strike. The server's blows take no hit points: a server would tell
  // those by themselves.
  bool IsFierce() const;

  static constexpr int Fighters = 200;

 private:
  using Fighter = platform::Ref<EntityCreature>;

  static constexpr int Frames = 30;  // in a second

  // The servers' messages about one fighter, as they come off the line.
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
