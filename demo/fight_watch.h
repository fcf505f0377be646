#pragma once

#include <map>
#include <string>
#include <vector>

#include "demo/game.h"
#include "graphics/effects/ground_marks.h"

namespace demo {
// Tells a fight as one sees it: who strikes whom and how hard, who is thrown how far, what holds him, where
// the ground turns red and when the player leaves it. All of that is read from entities, scene and log.
class FightWatch {
 public:
  explicit FightWatch(Game& game);

  void Until(std::string_view what, const std::function<bool()>& isSo);
  void For(double seconds) { Until("some time", After(seconds)); }

  // Whether something that was thrown is on its way.
  bool IsAnythingFlying() const { return !flights.empty(); }
  // Whether some ground tells that a blow will fall there.
  bool IsGroundRed() const { return !marks.empty(); }
  bool IsPlayerInDanger() const;  // where he stands now

  Game& game;

 private:
  struct Fighter {
    int64_t hp = 0;
    std::vector<int32_t> buffs;
    bool isThrown = false;
    platform::Vector3 place, from;  // now, and where his flight began
    float height = 0;               // the greatest of his flight
  };
  struct Flight {
    std::string name;
    platform::Vector3 from, place;
  };
  struct Blow {
    std::string striker, kind;
    int64_t damage = 0;
  };
  struct Mark {
    platform::Ref<graphics::ScaledMark> outline;
    double since = 0;
    bool hasPlayer = false;
  };

  template <class... Args> void Tell(fmt::format_string<Args...> format, Args&&... arguments) {
    std::string line = fmt::format(format, std::forward<Args>(arguments)...);
    line[0] = static_cast<char>(std::toupper(line[0]));
    game.tour.Tell("  {}", line);
  }

  void Look();
  void HearBlows();
  void LookAt(const EntityCreature& creature);
  void TellBlow(const EntityCreature& target, int64_t lost);
  void LookAtThrow(const EntityCreature& creature, Fighter& seen);
  void TellFlights();
  void LookAtGround();

  std::map<uint32_t, Fighter> fighters;
  std::map<std::string, std::string> casters;  // by type of entity: who has begun a cast last
  std::vector<Blow> blows;                     // whose target has not lost hit points yet
  std::map<uint32_t, Flight> flights;          // by the id of what is thrown
  std::vector<Mark> marks;
};

// Whether a number rises over somebody who was struck or healed.
bool IsNumberShown();

// Of the player, on the ground.
float DistanceTo(platform::Vector3 place);
// The direction in which the stick leads her to that place.
platform::Vector2 OnStick(platform::Vector3 place);
// Pushes the stick until she is there.
void RunTo(FightWatch& watch, std::string_view what, platform::Vector3 goal,
           const std::function<bool()>& isThere);
void RunTo(FightWatch& watch, platform::Vector3 goal, float near = 0.3f);
}  // namespace demo
