#pragma once

#include <string_view>

#include "act/act_test.h"
#include "act/actor/act_actor.h"
#include "platform/render/terrain.h"

namespace act {
// Characters on a ground of 100 x 100 m at height 0, with its middle at the origin.
class CharactersTest : public ActTest {
 protected:
  using Vector3 = platform::Vector3;

  // A character that looks along z. Its capsule is 2 m high and 1 m wide, and its animator plays the sample's
  // own controller.
  Ref<ACTActor> MakeCharacter(std::string_view name = "hero", Vector3 position = {}) const;
  // Gives a model or a template that capsule and that animator.
  void MakeBody(SceneObject& model) const;

  const Ref<platform::Terrain> ground = MakeGround();  // `SetHills` makes it hilly

 private:
  static Ref<platform::Terrain> MakeGround();
};
}  // namespace act
