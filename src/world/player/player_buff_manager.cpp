#include "world/player/player_buff_manager.h"

#include <cstdlib>
#include <limits>

#include "combat/buff/buffer_manager.h"
#include "combat/damage/hit_display.h"
#include "config/tables/xml_manager.h"
#include "foundation/text/a10001.h"
#include "proto/codec/game_proto_utils.h"
#include "proto/messages/buff_messages.h"
#include "world/entity/entity_creature.h"
#include "world/player/fight_messages.h"

using namespace platform;

namespace {
struct LogTexts : foundation::Names<LogTexts> {
  const std::string buffId = Text(11144), isAdded = Text(11145);
};
}  // namespace

void PlayerBuffManager::AddBuffResp(std::string_view message) {
  enum { End, Begin };
  const auto change = GameProtoUtils::ParseProto<PbAddBuff>(message);
  if (!change) return;
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(change->target_id);
  if (change->is_add == End ? world::CanDiscardEndOfBuff(target) : world::CanDiscardBuff(target)) return;
  if (world::IsTooFar(*target, XMLManager::buff, change->buff_id)) return;

  const LogTexts& texts = LogTexts::Instance();
  world::LogMessage("{}{}{}{}", texts.buffId, change->buff_id, texts.isAdded, change->is_add);
  BufferManager& buffs = *target->bufferManager;
  const auto id = static_cast<int32_t>(change->buff_id);
  if (change->is_add != Begin) return buffs.RemoveBuffer(id);
  const float duration =
      change->remain_tick == 0 ? BufferManager::WithoutEnd : static_cast<float>(change->remain_tick);
  buffs.AddBuffer(id, duration, {.conditionCreate = false});
}

void PlayerBuffManager::BuffHpChangeResp(std::string_view message) {
  enum { Absorbed = 1, Unyielding, Backfire };
  const auto change = GameProtoUtils::ParseProto<PbBuffHpChange>(message);
  if (!change) return;
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(change->target_id);
  if (world::CanDiscardNumber(target) || world::IsTooFar(*target)) return;

  const int64_t hp = std::max(change->hp_change, -std::numeric_limits<int64_t>::max());
  const AttackType hit = change->userdata == Backfire ? AttackType::BACKFIRE : AttackType::ATTACK_HIT;
  HitDisplay::ShowNumber(*target, nullptr, std::abs(hp), {hp > 0 ? AttackType::TREAT : hit});
  if (change->userdata == Absorbed) HitDisplay::ShowNumber(*target, nullptr, 1, {AttackType::ABSORB});
  if (change->userdata == Unyielding) HitDisplay::ShowNumber(*target, nullptr, 2, {AttackType::UNYIELDING});
}
