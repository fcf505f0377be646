#include "world/player/performace_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "act/actor/act_actor.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/driver_host.h"
#include "foundation/text/a10001.h"
#include "graphics/quality/fps_util.h"
#include "platform/core/engine_log.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
struct PerformaceNames : foundation::Names<PerformaceNames> {
  const std::string update = Text(11134);
};

// True until its animation has slowed down, too. A model that rested in the midst of a step would march on
// the spot, and never arrive. And one that died while it rested would stand there.
bool IsBusy(const ACTActor& model) {
  const ACTAnimationController& animation = *model.animationController;
  return model.actorController->GetHorizontalSpeed() != Vector3::Zero || animation.GetSpeed() != 0 ||
         animation.HasNewActions();
}

// A script may answer with any deed, and so end the creature, too.
void MeetPlayer(const Ref<EntityCreature>& npc, float distance) {
  constexpr float ShowDistance = 15, HideDistance = 17;  // metres
  if (distance < ShowDistance && npc->IsDefaultModel())
    RunLogged([&] { return fmt::format("arrival near {} {}", npc->entityType, npc->id); },
              [&] { npc->OnEnterDistance(); });
  if (!npc || !npc->actor || npc->isDramaEntity) return;
  if (distance < ShowDistance) npc->actor->SetEnabled(true);
  if (distance > HideDistance) npc->actor->SetEnabled(IsBusy(*npc->actor));
}
}  // namespace

// ---- Numbers ----

void PerformaceDamageHandler::CreateDamageNumber(const PerformaceDamageData& number) {
  if (!Shared().isRunning) return;
  if (spare.empty()) spare.emplace_back();
  spare.front() = number;
  waiting.splice(waiting.end(), spare, spare.begin());
}

void PerformaceDamageHandler::Update() {
  if (!Shared().isRunning || waiting.empty()) return;
  const PerformaceDamageData number = waiting.front();  // whoever shows it may ask for the next one
  spare.splice(spare.begin(), waiting, waiting.begin());
  PerformaceManager::ShowDamageNumber(number);
}

// ---- People ----

void PerformaceNPCHandler::OnNPCActorLoaded(EntityCreature& npc) {
  if (isRunning && !IsListed(npc)) npcs.emplace_back(npc);
}

void PerformaceNPCHandler::OnNPCLeaveWorld(EntityCreature& npc) { std::erase(npcs, Ref(npc)); }

bool PerformaceNPCHandler::IsListed(EntityCreature& npc) const {
  return std::ranges::find(npcs, Ref(npc)) != npcs.end();
}

void PerformaceNPCHandler::Update() {
  constexpr int32_t FramesBetween = 30;
  if (!isRunning || ++frame < FramesBetween) return;
  frame = 0;
  LookAround();
}

// The last who came are the first. Scripts may end or bring anybody meanwhile, also the player.
void PerformaceNPCHandler::LookAround() const {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  for (const Ref<EntityCreature>& npc : std::vector(npcs.rbegin(), npcs.rend())) {
    if (!player || !player->isInWorld) return;
    if (npc && IsListed(*npc)) MeetPlayer(npc, Distance(player->position, npc->position));
  }
}

// ---- Their frames ----

void PerformaceManager::OnPlayerEnterWorld() {
  OnPlayerLeaveWorld();
  npcHandler.isRunning = true;
  VornWorld::RegisterUpdate(PerformaceNames::Instance().update,
                            Action<>::Of<&PerformaceManager::Update>(this));
  if (!frameRates)
    frameRates = SceneObject::Create("FPSUtil", foundation::DriverHost::GetObject())->Add<FPSUtil>();
}

void PerformaceManager::OnPlayerLeaveWorld() {
  npcHandler.isRunning = false;
  VornWorld::UnregisterUpdate(PerformaceNames::Instance().update,
                              Action<>::Of<&PerformaceManager::Update>(this));
}

void PerformaceManager::Update() {
  damageHandler.Update();
  npcHandler.Update();
}
