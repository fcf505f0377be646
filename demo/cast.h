#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "act/actor/act_actor.h"
#include "demo/tour.h"

// The characters of a chapter. They come out of the game's pool.
namespace demo {
// On the ground there. It waits for the model.
platform::Ref<ACTActor> Take(Tour& tour, int32_t record, platform::Vector3 place, float yaw);
void GiveBack(ACTActor& who);

// As the player's own: it looks for the ground in every step, and walls stop it.
void LetPlayerSteer(ACTActor& who);

// What its animator plays.
std::string_view StateOf(const ACTActor& who);

// What one sees of somebody who runs, frame by frame.
struct Moment {
  float way;  // metres from the start
  float height;
  float ground;
  float speed;
  std::string state;
};
using Way = std::vector<Moment>;

// To the goal, or to what stops him. A creature's model goes as its creature does. The scene must have a
// terrain.
Way RunTo(Tour& tour, ACTActor& who, platform::Vector3 goal, float speed,
          const std::function<void()>& eachFrame = {});
}  // namespace demo
