#pragma once

#include <string>
#include <utility>
#include <vector>

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "world/entity/creatures_test.h"

namespace combat {
// A creature that goes where its model goes, at 4 m/s and on flat ground. Its capsule is 1 m wide.
class WalkersTest : public world::CreaturesTest {
 protected:
  using Mode = AccordingMode;

  explicit WalkersTest(Vector3 start = {});

  Ref<EntityCreature> MakeWalker(Vector3 start) const;
  Vector3 Place() const { return hero->actor->GetPosition(); }
  ACTActorController& Body() const { return *hero->actor->actorController; }
  bool IsMoving() const { return moves.accordingMode() != moves.defaultAccordingMode; }
  // Steps until the move is over, or for ten seconds. Gives the places after each frame.
  std::vector<Vector3> Finish() const;

  // Adds the name to `news` when a move ends.
  MoveManager::MoveEnd Tell(const std::string& name);
  std::vector<std::string> TakeNews() { return std::exchange(news, {}); }

  static Ref<SceneObject> PutWall(Vector3 center, Vector3 size);

  const Ref<EntityCreature> hero;
  MoveManager& moves;

 private:
  std::vector<std::string> news;
};
}  // namespace combat
