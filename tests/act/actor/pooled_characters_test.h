#pragma once

#include "act/actor/act_actor.h"
#include "resource/sample_content_test.h"
#include "world/entity/game_object_pool_manager.h"

namespace act {
// The characters of the content, and the game's pool of them.
class PooledCharactersTest : public test::SampleContentTest {
 protected:
  using Vector3 = platform::Vector3;
  using SceneObject = platform::SceneObject;
  template <class T> using Ref = platform::Ref<T>;

  static constexpr int32_t Guard = 1, Wolf = 1001, Toad = 1002, Archer = 1003, Horse = 4001;

  PooledCharactersTest();

  // Gives an idle character of the pool or, without one, loads a new one.
  Ref<ACTActor> Take(int32_t record);
  // Makes a new character without the pool, inside the call.
  static Ref<ACTActor> MakeFresh(int32_t record);
  void GiveBack(const Ref<ACTActor>& actor) { pool.ReleaseActorGameObject(actor->actorData->ID, *actor); }

  GameObjectPoolManager& pool = GameObjectPoolManager::GetInstance();
};
}  // namespace act
