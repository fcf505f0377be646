#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "act/actor/act_actor.h"
#include "demo/tour.h"

// The characters of a chapter, from the game's pool.
namespace demo {
// Takes a character out of the pool and puts it on the ground there, once its model has come.
platform::Ref<ACTActor> Take(Tour& tour, int32_t record, platform::Vector3 place, float yaw);
void GiveBack(ACTActor& who);

// From now on the character looks for the ground in every step, and walls stop it, as the player's own.
void LetPlayerSteer(ACTActor& who);

// The state that the character's animator plays.
std::string_view StateOf(const ACTActor& who);

// Of all characters, those that one sees now.
size_t CountAfterimages();

// What one sees of somebody who runs, frame by frame.
struct Moment {
  float way;  // metres from the start
  float height;
  float ground;
  float speed;
  std::string state;
};
using Way = std::vector<Moment>;

// Lets the character run to the goal, or to what stops it. A creature's model goes as its creature does. The
// scene must have a terrain.
Way RunTo(Tour& tour, ACTActor& who, platform::Vector3 goal, float speed,
          const std::function<void()>& eachFrame = {});
}  // namespace demo
