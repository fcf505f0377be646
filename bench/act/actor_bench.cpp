#include <fmt/format.h>

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "engine/start/bare_driver.h"
#include "platform/assets/bundle.h"
#include "platform/files/folders.h"
#include "platform/physics/terrain_collider.h"
#include "platform/render/frame_drawings.h"
#include "platform/render/terrain.h"
#include "platform/scene/frame.h"
#include "support/comparison.h"
#include "support/world.h"
#include "world/entity/game_object_pool_manager.h"

namespace {
using namespace platform;

constexpr int32_t Record = 1;
constexpr int Crowd = 200;
constexpr double FrameSeconds = 1 / 30.0;
constexpr Vector3 Speed{0, 0, 2};

Ref<Object> Load(std::string_view asset) {
  return Bundle::FromFile(fmt::format("{}/files/Resources/{}.u", Folders::Instance().application, asset))
      ->GetMain();
}

// The action system, and people of the content.
struct People {
  People() {
    engine::BareDriver::Create();
    ACTLayerUtils::Init();
    SceneObject::Create("system")->Add<ACTSystemDriver>();
  }

  Ref<SceneObject> MakeModel() const {
    const Ref<SceneObject> model = SceneObject::Copy(*person);
    model->Get<Animator>()->SetController(controller);
    return model;
  }
  static Ref<ACTActor> MakeActor(Ref<SceneObject> model) {
    return ACTSystemDriver::actorManager().CreateActor(*model, Record);
  }

  const bench::World world;
  const Ref<SceneObject> person = Load("characters$avatar$101$101.prefab").As<SceneObject>();
  const Ref<AnimatorController> controller =
      Load("controllers$character.base.controller").As<AnimatorController>();
};

// Models of so many people, on a hill.
struct CrowdedHill : People {
  explicit CrowdedHill(int count = Crowd) {
    const Ref<SceneObject> land = SceneObject::Create("land");
    land->SetLayer(ACTLayerUtils::Instance().Terrain);
    const Ref<Terrain> terrain = land->Add<Terrain>();
    terrain->SetHills({{0, 0, 60, 8}});
    land->Add<TerrainCollider>()->SetTerrain(terrain);
    for (int i = 0; i < count; ++i) {
      models.push_back(MakeModel());
      models.back()->GetTransform().SetPosition({3.0f * (i % 20) - 30, 0, 3.0f * (i / 20) - 15});
    }
  }

  std::vector<Ref<SceneObject>> models;
};

// Steps until everybody has gone over from standing to walking.
void StartWalking() {
  for (int frame = 0; frame < 30; ++frame) Frame::Step(FrameSeconds);
}

void WalkAsCharacters(benchmark::State& state) {
  const CrowdedHill hill;
  for (int i = 0; i < Crowd; ++i) {
    People::MakeActor(hill.models[i])->actorController->Move(Speed);
    if (i % 7 == 0) Frame::Step(FrameSeconds);  // else all would look for the ground in the same frame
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

// Steps 50 people who run, and may leave images.
void Run(benchmark::State& state, bool leaveImages) {
  constexpr int Runners = 50;
  const CrowdedHill hill(Runners);
  ACTEventGhostShadow look;
  look.SkillID = 1;
  look.Duration = 1e6;
  look.Interval = 0.05f;
  look.FadeTime = 0.3f;
  for (const Ref<SceneObject>& model : hill.models) {
    const Ref<ACTActor> person = People::MakeActor(model);
    person->actorController->Move(Speed * 3);
    if (leaveImages) person->equipController->GhostShadow(look);
  }
  StartWalking();
  if (FrameDrawings::List().size() < (leaveImages ? 5 * Runners : 0)) state.SkipWithError("no images");
  for (auto _ : state) Frame::Step(FrameSeconds);
}

const bench::Row Afterimages({.name = "afterimages",
                              .measured = [](benchmark::State& state) { Run(state, true); },
                              .atMost = 1.5,
                              .baseline = [](benchmark::State& state) { Run(state, false); },
                              .baselineText = "the frame in which the same 50 people run without them"});

void TakeAndGiveBack(benchmark::State& state) {
  const People people;
  GameObjectPoolManager& pool = GameObjectPoolManager::GetInstance();
  pool.ReleaseActorGameObject(Record, *People::MakeActor(people.MakeModel()));
  const auto giveBack = [&](Ref<ACTActor> actor) { pool.ReleaseActorGameObject(Record, *actor); };
  const auto take = ActorPool::Taker::Unowned(giveBack);
  for (auto _ : state) {
    pool.CreateActorGameObject(Record, take, true);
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
