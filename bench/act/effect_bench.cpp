#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_system_driver.h"
#include "platform/render/camera.h"
#include "platform/render/particle_renderer.h"
#include "platform/scene/built_in.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int Characters = 30;

// A lantern that throws sparks stands for what effects show.
constexpr const char* Template = "lantern";
Ref<SceneObject> MakeLantern() { return SceneObject::Copy(*BuiltIn::Template(Template)); }

// The action system with one effect, which plays on a character's hand or follows him, and a camera that sees
// it.
struct Effects {
  explicit Effects(ACTVFXLocationType location) {
    const Ref<ACTSystemDriver> driver = SceneObject::Create("system")->Add<ACTSystemDriver>();
    BuiltIn::Template(Template)->Add<ParticleRenderer>();
    ACTDataVisualFX& record = *driver->SystemData.VisualFXList.LoadOrCreate(1);
    record.Perfabs_H_Name = Template;
    record.LocationType = location;
    record.Slot = "hand";
    const Ref<SceneObject> eye = SceneObject::Create("eye");
    eye->GetTransform().SetPosition({0, 0, -10});
    eye->Add<Camera>()->isMain = true;
  }

  static Ref<ACTActor> MakeCharacter() {
    const Ref<SceneObject> model = SceneObject::Create("character");
    SceneObject::Create("hand", model);
    return ACTSystemDriver::actorManager().CreateActor(*model, 0);
  }

  const bench::World world;
};

void PlayAndStop(benchmark::State& state) {
  const Effects effects(ACTVFXLocationType::SELF_SLOT);
  const Ref<ACTActor> character = Effects::MakeCharacter();
  ACTVisualFXManager& manager = ACTVisualFXManager::GetInstance();
  for (auto _ : state) {
    manager.StopVisualFX(manager.PlayACTVisualFX(1, character));
    manager.OnUpdate();
    FreeRetired();
  }
}

void HangShowAndPutBack(benchmark::State& state) {
  const Effects effects(ACTVFXLocationType::SELF_SLOT);
  const Ref<SceneObject> hand = Effects::MakeCharacter()->GetOwner().FindChild("hand");
  const Ref<SceneObject> home = SceneObject::Create("home"), lantern = MakeLantern();
  for (auto _ : state) {
    lantern->SetParent(hand, Keep::Local);
    lantern->SetActive(true);
    lantern->SetActive(false);
    lantern->SetParent(home, Keep::Local);
  }
}

const bench::Row EffectPlay(
    {.name = "effect_play",
     .measured = PlayAndStop,
     .atMost = 4,
     .baseline = HangShowAndPutBack,
     .baselineText = "hanging its object on the bone, showing it and putting it back"});

void TickEffects(benchmark::State& state) {
  const Effects effects(ACTVFXLocationType::SELF_LOCAL_ONLY_POS);
  ACTVisualFXManager& manager = ACTVisualFXManager::GetInstance();
  for (int i = 0; i < Characters; ++i) manager.PlayACTVisualFX(1, Effects::MakeCharacter());
  for (auto _ : state) manager.OnUpdate();
}

// As everywhere, camera or character may be gone.
struct Follower {
  virtual ~Follower() = default;
  virtual void Follow() {
    if (lantern && character) lantern->SetPosition(character->GetPosition());
  }

  const Ref<Transform> character = Effects::MakeCharacter()->GetTransform();
  const Ref<Transform> lantern = MakeLantern()->GetTransform();
};

void CallFollowers(benchmark::State& state) {
  const Effects effects(ACTVFXLocationType::SELF_LOCAL_ONLY_POS);
  std::vector<std::unique_ptr<Follower>> followers;
  for (int i = 0; i < Characters; ++i) followers.push_back(std::make_unique<Follower>());
  benchmark::DoNotOptimize(followers);
  for (auto _ : state) {
    for (const auto& follower : followers) follower->Follow();
  }
}

const bench::Row EffectTick(
    {.name = "effect_tick",
     .measured = TickEffects,
     .atMost = 2,
     .baseline = CallFollowers,
     .baselineText = "30 virtual calls that each put an object where its character is"});
}  // namespace
