#include "combat/death/actor_death_controller.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/death/actor_death.h"
#include "world/entity/entity_creature.h"
#include "world/entity/game_object_pool_manager.h"

using namespace platform;

namespace {
// All controllers there are. Destroyed ones are dropped when the next one comes.
struct Bodies {
  std::vector<Ref<ActorDeathController>> all;  // of the living, too
  std::deque<Ref<ActorDeathController>> dead;  // the oldest first
};
}  // namespace

void ActorDeathController::OnCreated() {
  auto& [all, dead] = Singleton<Bodies>();
  std::erase(all, nullptr);
  std::erase(dead, nullptr);
  all.emplace_back(*this);
}

// A body that is no character any more has nothing to wait for.
void ActorDeathController::OnFrame() {
  if (!death) return;
  if (!GetOwner().Get<ACTActor>()) return RemoveBody(false);
  death->Update();
}

void ActorDeathController::OnDeath() {
  if (!death) Begin(std::make_unique<ActorDeath>(*this));
}

void ActorDeathController::MoveByMovement(const HitFlight& flight) {
  Begin(std::make_unique<ActorDeathHitFly>(*this, flight));
}

void ActorDeathController::Begin(std::unique_ptr<ActorDeathBase> newDeath) {
  death = std::move(newDeath);
  Singleton<Bodies>().dead.emplace_back(*this);
  CheckDeathBodyLimit();
}

void ActorDeathController::OnRelive() {
  if (death) death->OnRelive();
  death = nullptr;
}

// A body that died in this frame is not hurried, and yet counts no more.
void ActorDeathController::CheckDeathBodyLimit() {
  constexpr ptrdiff_t Limit = 10;
  auto& [all, dead] = Singleton<Bodies>();
  const auto counts = [](const Ref<ActorDeathController>& one) { return one && !one->isHurried; };
  ptrdiff_t count = std::ranges::count_if(all, counts);
  while (count > Limit && !dead.empty()) {
    const Ref<ActorDeathController> oldest = dead.front();
    dead.pop_front();
    if (!oldest || std::exchange(oldest->isHurried, true)) continue;
    --count;
    if (oldest->death) oldest->death->Hurry();
  }
}

void ActorDeathController::DestroyActor(bool canRelease) {
  if (death) {
    death->canRelease = canRelease;
  } else {
    RemoveBody(canRelease);
  }
}

void ActorDeathController::RemoveBody(bool canRelease) {
  const Ref<ACTActor> actor = GetOwner().Get<ACTActor>();
  if (!actor) return Destroy(Ref(GetOwner()));
  if (creature && creature->actor == actor) creature->ForgetActor();
  GameObjectPoolManager::GetInstance().EndActor(*actor, canRelease);
}

void ActorDeathController::DestroyAllDeadBody() {
  auto& [all, dead] = Singleton<Bodies>();
  dead.clear();
  const std::vector<Ref<ActorDeathController>> known = all;
  for (const Ref<ActorDeathController>& one : known) {
    if (one && one->death) one->RemoveBody(false);
  }
}
