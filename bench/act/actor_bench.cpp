#include "act/people.h"
#include "platform/physics/terrain_collider.h"
#include "platform/render/terrain.h"
#include "platform/scene/frame.h"
#include "support/comparison.h"
#include "world/entity/game_object_pool_manager.h"

namespace {
using namespace platform;
using bench::People;

constexpr int Crowd = 200;
constexpr double FrameSeconds = 1 / 30.0;
constexpr Vector3 Speed{0, 0, 2};

// Models of 200 of them, on a hill.
struct CrowdedHill : People {
  CrowdedHill() {
    const Ref<SceneObject> land = SceneObject::Create("land");
    land->SetLayer(ACTLayerUtils::Instance().Terrain);
    const Ref<Terrain> terrain = land->Add<Terrain>();
    terrain->SetHills({{0, 0, 60, 8}});
    land->Add<TerrainCollider>()->SetTerrain(terrain);
    for (int i = 0; i < Crowd; ++i) {
      models.push_back(MakeModel());
      models.back()->GetTransform().SetPosition({3.0f * (i % 20) - 30, 0, 3.0f * (i / 20) - 15});
    }
  }

  std::vector<Ref<SceneObject>> models;
};

// Until all of them have gone over from standing to walking.
void StartWalking() {
  for (int frame = 0; frame < 30; ++frame) Frame::Step(FrameSeconds);
}

void WalkAsCharacters(benchmark::State& state) {
  const CrowdedHill hill;
  for (int i = 0; i < Crowd; ++i) {
    People::MakeActor(hill.models[i])->actorController->Move(Speed);
    if (i % 7 == 0) Frame::Step(FrameSeconds);  // or all would look for the ground in the same frame
  }
  StartWalking();
  for (auto _ : state) Frame::Step(FrameSeconds);
}

void MoveBareModels(benchmark::State& state) {
  const CrowdedHill hill;
  for (const Ref<SceneObject>& model : hill.models) model->Get<Animator>()->SetFloat("Speed", Speed.z);
  StartWalking();
  for (auto _ : state) {
    for (const Ref<SceneObject>& model : hill.models)
      model->GetTransform().Move(Speed * static_cast<float>(FrameSeconds), Space::World);
    Frame::Step(FrameSeconds);
  }
}

const bench::Row ActorWalk({.name = "actor_walk",
                            .measured = WalkAsCharacters,
                            .atMost = 3,
                            .baseline = MoveBareModels,
                            .baselineText = "the frame with their bare models, moved by a plain loop"});

void TakeAndGiveBack(benchmark::State& state) {
  const People people;
  GameObjectPoolManager& pool = GameObjectPoolManager::GetInstance();
  pool.ReleaseActorGameObject(People::Record, *People::MakeActor(people.MakeModel()));
  const auto giveBack = [&](Ref<ACTActor> actor) { pool.ReleaseActorGameObject(People::Record, *actor); };
  const auto take = ActorPool::Taker::Unowned(giveBack);
  for (auto _ : state) {
    pool.CreateActorGameObject(People::Record, take, true);
    FreeRetired();
  }
}

void MakeAndDestroy(benchmark::State& state) {
  const People people;
  for (auto _ : state) {
    DestroyNow(Ref(People::MakeActor(people.MakeModel())->GetOwner()));
    FreeRetired();
  }
}

const bench::Row ActorReuse({.name = "actor_reuse",
                             .measured = TakeAndGiveBack,
                             .atMost = 0.25,
                             .baseline = MakeAndDestroy,
                             .baselineText = "making a new one from its loaded template and destroying it"});
}  // namespace
