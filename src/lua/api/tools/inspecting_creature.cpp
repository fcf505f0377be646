#include <fmt/format.h>

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/move/move_manager.h"
#include "combat/move/ride_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/skill/skill_run.h"
#include "combat/state/state_manager.h"
#include "engine/core/constants/entity_config.h"
#include "lua/api/tools/inspectors.h"

namespace inspecting {
namespace {
using It = const EntityCreature&;

void AddAttributes(It creature, Lines& lines) {
  constexpr auto SameLine = Row<EntityCreature>::SameLine;
  AddLines<EntityCreature>({{32, [](It it) { return fmt::format("{:b}", it.state_cell); }},
                            {33, [](It it) { return fmt::format("{:b}", it.stateManager->currentState()); }},
                            {34, &EntityCreature::speed},
                            {35, &EntityCreature::base_speed, SameLine},
                            {36, [](It it) { return it.moveManager->curMoveSpeed(); }, SameLine},
                            {37, [](It it) { return it.moveManager->speedMlps().size(); }, SameLine},
                            {38, [](It it) { return it.moveManager->defaultAccordingMode; }},
                            {39, [](It it) { return it.moveManager->accordingMode(); }},
                            {40, &EntityCreature::max_hp},
                            {41, &EntityCreature::cur_hp, SameLine},
                            {42, &EntityCreature::target_id},
                            {43, &EntityCreature::faction_id},
                            {44, &EntityCreature::facade},
                            {45, &EntityCreature::pet_eid},
                            {46, &EntityCreature::fabao_eid},
                            {47, [](It it) { return it.crowd.isHideEntity(); }},
                            {48, [](It it) { return it.crowd.isHideMonster(); }},
                            {49, &EntityCreature::fight_idle_state}},
                           creature, lines);
  if (creature.actor)
    AddLines<EntityCreature>(
        {{50, [](It it) { return it.actor->GetPosition(); }}, {51, &EntityCreature::position, SameLine}},
        creature, lines);
}

void AddOwner(It creature, Lines& lines) {
  const EntityConfig& types = EntityConfig::Instance();
  if (creature.entityType == types.ENTITY_TYPE_NAME_MONSTER)
    AddLines<EntityCreature>({{52, &EntityCreature::delegateEid}}, creature, lines);
  if (creature.entityType == types.ENTITY_TYPE_NAME_PET)
    AddLines<EntityCreature>({{53, &EntityCreature::owner_id}}, creature, lines);
}

// What its states let it do.
void AddPermissions(const StateManager& states, Lines& lines) {
  for (size_t i = 0; i < ACTION_IDX_LEN; ++i)
    lines.push_back(fmt::format("{}:{}", i, ToText(states.CanDO(static_cast<CharacterAction>(i)))));
}

void AddSlots(const SkillManager& skills, Lines& lines) {
  AddLines<SkillManager>({{55, &SkillManager::inServerMode}}, skills, lines);
  std::string& slots = lines.emplace_back(a10001::GetString(56) + "&" + a10001::GetString(93));
  for (const auto& [slot, skill] : skills.GetCurPosSkillIDMap())
    slots += fmt::format("{}:{} ", static_cast<int32_t>(slot), skill);
}

void AddBuffs(const BufferManager& buffs, Lines& lines) {
  for (const int32_t id : buffs.GetCurBufferIDList()) {
    const std::string remaining = foundation::Format(a10001::GetString(20078), buffs.GetBufferRemainTime(id));
    lines.push_back(fmt::format("{}{}{}{}s : {}", a10001::GetString(58), id, a10001::GetString(59), remaining,
                                ToText(buffs.IsClientBuff(id))));
  }
}

void AddActor(const ACTActor& actor, Lines& lines) {
  using Actor = const ACTActor&;
  constexpr auto SameLine = Row<ACTActor>::SameLine;
  AddLines<ACTActor>({{61, [](Actor it) { return it.animationController->GetLastAction(); }},
                      {62, [](Actor it) { return it.actorController->gravity; }},
                      {63, [](Actor it) { return it.actorController->isStatic; }},
                      {31, [](Actor it) { return it.actorController->GetMovement(); }},
                      {":", [](Actor it) { return it.actorState->forwardMovingSpeedState; }, SameLine},
                      {":", [](Actor it) { return it.actorState->forwardMovingSpeedTransition; }, SameLine}},
                     actor, lines);
  const platform::Ref<platform::Animator> animator = actor.animationController->GetAnimator();
  if (animator) AddLines<platform::Animator>({{64, &platform::Animator::speed}}, *animator, lines);
  AddLines<ACTActor>({{65, [](Actor it) { return it.actorController->IsSinking(); }},
                      {66, [](Actor) { return ACTActorController::SinkSpeed; }},
                      {67, [](Actor it) { return it.actorController->usePlayerController; }},
                      {68, [](Actor it) { return it.actorController->verticalSpeed; }},
                      {69, [](Actor it) { return it.actorState->GetOnGround(); }},
                      {70, [](Actor it) { return it.actorController->GetGroundHeight(); }}},
                     actor, lines);
  if (!animator) return;
  lines.push_back(a10001::GetString(71) + ToText(animator->GetBool(a10001::GetString(20079))));
  for (const std::string_view clip : animator->GetPlayingClips(0)) {
    if (!clip.empty()) lines.emplace_back(clip);
  }
}

void AddRide(It creature, Lines& lines) {
  const RideManager& rides = *creature.rideManager;
  const platform::Ref<ACTActor> ride = rides.ride();
  const auto add = [&](const std::string& label, const auto& value) {
    lines.push_back(label + ToText(value));
  };
  add("actor ride ID:", creature.actor ? creature.actor->rideId : 0);
  add(a10001::GetString(74) + ":", ride ? ride->ID : -1);
  add(a10001::GetString(75) + ":", rides.actorID());
  add(a10001::GetString(76) + ":", rides.isRiding());
}
}  // namespace
}  // namespace inspecting

// Outside the world, as in its pool, it has nothing to tell.
void InspectingCreature::Tell(List& sections) {
  using namespace inspecting;
  if (!target || !target->isInWorld) return;
  const EntityCreature& creature = *target;
  Lines& attributes = AddSection(sections, 30, Cyan);
  AddAttributes(creature, attributes);
  AddOwner(creature, attributes);
  AddPermissions(*creature.stateManager, attributes);
  AddSlots(*creature.skillManager, AddSection(sections, 54, Cyan));
  Lines& casts = AddSection(sections, 72, Gray);
  for (const auto& [skill, state] : creature.skillManager->GetCurCasts())
    casts.push_back(fmt::format("{}:{}", skill, ToText(state)));
  AddBuffs(*creature.bufferManager, AddSection(sections, 57, Yellow));
  if (creature.actor) AddActor(*creature.actor, AddSection(sections, 60, Cyan));
  if (creature.rideManager) AddRide(creature, AddSection(sections, 73, Yellow));
}
