/*
 * Builds what the character tests stand on: a terrain with its collider, and models with a capsule
 * and an animator, which the actor manager then turns into actors.
 */
#include "act/actor/characters_test.h"

#include "platform/assets/bundle.h"
#include "platform/physics/terrain_collider.h"

namespace act {
using namespace platform;

Ref<Terrain> CharactersTest::MakeGround() {
  const Ref<SceneObject> land = SceneObject::Create("land");
  land->SetLayer(ACTLayerUtils::Instance().Terrain);
  const Ref<Terrain> terrain = land->Add<Terrain>();
  land->Add<TerrainCollider>()->SetTerrain(terrain);
  return terrain;
}

Ref<ACTActor> CharactersTest::MakeCharacter(std::string_view name, Vector3 position) const {
  const Ref<SceneObject> model = SceneObject::Create(name);
  model->GetTransform().SetPosition(position);
  MakeBody(*model);
  return ACTSystemDriver::actorManager().CreateActor(*model, 0);
}

void CharactersTest::MakeBody(SceneObject& model) const {
  const Ref<CharacterCapsule> capsule = model.Add<CharacterCapsule>();
  // The capsule is 2 m high, so a centre 1 m up puts its foot at the model's origin.
  capsule->SetCenter({0, 1, 0});
  const std::string path = "/files/Resources/controllers$character.base.controller.u";
  const Ref<Bundle> bundle = Bundle::FromFile(client.ContentFolder() + path);
  model.Add<Animator>()->SetController(bundle->GetMain().As<AnimatorController>());
}
}  // namespace act
