#include <algorithm>

#include "act/actor/act_actor.h"
#include "combat/battle.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/scene/frame.h"
#include "support/comparison.h"
#include "world/entity/entity_creature.h"
#include "world/player/hide_setting.h"

namespace {
using namespace platform;

constexpr int Others = 500;

// Other players of the content.
struct Crowd {
  Crowd() {
    constexpr int32_t Guard = 1, Warrior = 1;  // model and vocation
    bench::StartGame();
    PlayerSettingManager::GetInstance().maxScreenPlayerCount = Others;
    EntityMgr& registry = EntityMgr::Instance();
    for (uint32_t id = 1; id <= Others; ++id) {
      Entity& made = registry.CreateEntity(EntityMgr::ClientEntityIDMax + id, "Avatar", {});
      players.push_back(Ref(made).As<EntityCreature>());
      players.back()->vocation = Warrior;
      players.back()->isLoadImmediately = true;
      players.back()->SetActor(Guard);
    }
    while (!std::ranges::all_of(players, [](const auto& player) { return bool(player->actor); }))
      Frame::Step(1 / 30.0);
  }

  const bench::World world;
  std::vector<Ref<EntityCreature>> players;
};

void HideBySetting(benchmark::State& state) {
  const Crowd crowd;
  const auto& settings = HideSetting::All();
  const HideSetting& setting = *std::ranges::find(settings, "SetHideOtherPlayer", &HideSetting::name);
  for (auto _ : state) {
    for (const int32_t mode : {HideSetting::Hide, HideSetting::Show}) setting.Set(mode);
  }
}

void HideEach(benchmark::State& state) {
  const Crowd crowd;
  for (auto _ : state) {
    for (const bool isVisible : {false, true}) {
      for (const Ref<EntityCreature>& player : crowd.players) player->SetActorVisible(isVisible);
    }
  }
}

const bench::Row HideSwitch({.name = "hide_switch",
                             .measured = HideBySetting,
                             .atMost = 1.5,
                             .baseline = HideEach,
                             .baselineText = "SetActorVisible on each of 500 players"});
}  // namespace
