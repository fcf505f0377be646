#include "world/player/player_skill_manager.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "combat/data/combat_logic_object_pool.h"
#include "combat/data/combat_system_tools.h"
#include "combat/data/item_of.h"
#include "combat/skill/skill_data.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/creature_state_id.h"
#include "config/lookups/units.h"
#include "config/tables/xml_manager.h"
#include "engine/core/constants/entity_config.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "platform/math/scalar.h"
#include "proto/codec/game_proto_utils.h"
#include "proto/messages/damage_messages.h"
#include "proto/messages/spell_messages.h"
#include "world/entity/entity_player.h"
#include "world/player/fight_messages.h"

using namespace platform;
using config::MsPerSecond;

namespace {
struct ButtonNames : foundation::Names<ButtonNames> {
  const std::string CSCALL_CHANGE_SKILL_ICON = Text(11151);
  const std::string CSCALL_CHANGE_SKILL_CD = Text(11152);
};

// Passes on a message about an action of somebody's skill.
template <class Message, class Tell> void TellOfAction(std::string_view bytes, const Tell& tell) {
  const std::optional<Message> message = GameProtoUtils::ParseProto<Message>(bytes);
  if (!message) return;
  const Ref<EntityCreature> caster = CombatSystemTools::GetCreatureByID(message->caster_id);
  if (world::CanDiscardCast(caster)) return;
  if (world::IsTooFar(*caster, XMLManager::spell_action, message->action_id)) return;
  tell(*caster->skillManager, *message);
}

// ---- The buttons ----

const PlayerSkillManager::Layout& LayoutOf(const EntityCreature& creature) {
  const PlayerSkillManager& buttons = PlayerSkillManager::GetInstance();
  if (creature.InState(CreatureStateId::Fly) || creature.InState(CreatureStateId::Glide)) return buttons.fly;
  return creature.IsOnAir() ? buttons.air : buttons.ground;
}

int32_t ToMs(float seconds) { return ToInt(seconds * MsPerSecond); }

void TellIcon(SkillButton button, int32_t icon) {
  TellScripts(ButtonNames::Instance().CSCALL_CHANGE_SKILL_ICON, button, icon);
}

void TellCooldown(SkillButton button, float msLeft, int32_t ms, int32_t roundMs = 0) {
  TellScripts(ButtonNames::Instance().CSCALL_CHANGE_SKILL_CD, button, msLeft, ms, roundMs);
}

// The common cooldown shows with a minus, and not on the button of the plain attack.
void ShowCooldown(SkillButton button, double endTime, int32_t cooldownMs) {
  const double now = EnginePropUtils::Now();
  if (endTime >= 0) return TellCooldown(button, std::max(endTime - now, 0.0) * MsPerSecond, cooldownMs);
  if (button != SkillButton::Attack) TellCooldown(button, (endTime + now) * MsPerSecond, cooldownMs);
}

// Charges show as the time until all of them are back.
void ShowCharges(SkillButton button, float storedTime, float roundTime, float totalTime) {
  const int32_t totalMs = ToMs(totalTime);
  TellCooldown(button, totalMs - ToMs(storedTime), totalMs, ToMs(roundTime));
}

// Whatever the scripts change when they hear of it, they have heard of by the end of that call. So if the
// button shows another skill by then, there is nothing more to tell.
void ShowSkill(SkillButton button, int32_t skill, const SkillManager& skills, PlayerSkillData& told) {
  const std::shared_ptr<SkillData> data = CombatLogicObjectPool::GetSkillData(skill);
  const bool isNew = std::exchange(told.skillID, skill) != skill;
  if (isNew && std::exchange(told.iconID, data->iconId) != data->iconId) TellIcon(button, data->iconId);
  if (told.skillID != skill) return;

  const double end = skills.GetCDEndTime(skill);
  if (std::exchange(told.endTime, end) != end || (isNew && end > EnginePropUtils::Now()))
    ShowCooldown(button, end, ItemOf(data->cd, 0));
  if (told.skillID != skill || !skills.IsLimitedSkill(skill)) return;

  const float time = skills.GetCurLimitedSkillTime(skill);
  if (std::exchange(told.curTime, time) != time || isNew)
    ShowCharges(button, time, skills.GetCanUseRoundTime(skill), skills.GetCanUseTimeTotal(skill));
}

void ShowNothing(SkillButton button, PlayerSkillData& told) {
  if (told.iconID == 0) return;
  told.skillID = told.iconID = 0;
  TellIcon(button, 0);
  if (told.skillID == 0 && told.endTime > EnginePropUtils::Now()) TellCooldown(button, 0, 0);
}

void ShowButton(SkillButton button, PlayerSkillData& told) {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (!player || !player->skillManager) return;
  const SkillSlot* const slot = LayoutOf(*player).Find(button);
  if (!slot || *slot == SkillSlot()) return;
  const SkillManager& skills = *player->skillManager;
  const int32_t* const skill = skills.GetCurPosSkillIDMap().Find(PlaceOf(*slot));
  skill ? ShowSkill(button, *skill, skills, told) : ShowNothing(button, told);
}
}  // namespace

// The player's skills forget this listener by themselves.
void PlayerSkillManager::OnPlayerEnterWorld() {
  EntityPlayer::Shared().Player->skillManager->onSlotsChange =
      Action<>::Of<&PlayerSkillManager::OnPlayerSkillInfoChange>(this);
}

void PlayerSkillManager::OnPlayerLeaveWorld() { told = {}; }

// ---- What the server tells ----

void PlayerSkillManager::SelfCastSpellResp(std::string_view message) {
  const auto answer = GameProtoUtils::ParseProto<PbSpellSelfCastSpellResp>(message);
  if (!answer) return;
  world::LogMessage("SelfCastSpellResp spell_id={},target_id={}", answer->spell_id, answer->target_id);
  EntityPlayer::Shared().Player->skillManager->OnSkillPlayByServer(*answer);
}

void PlayerSkillManager::OtherCastSpellResp(std::string_view message) {
  const auto cast = GameProtoUtils::ParseProto<PbSpellOtherCastSpellResp>(message);
  if (!cast) return;
  const Ref<EntityCreature> caster = CombatSystemTools::GetCreatureByID(cast->caster_id);
  if (world::CanDiscardCast(caster)) return;
  const bool isFollower = caster->isClientControlServerEntity;
  if (isFollower && caster->entityType != EntityConfig::Instance().ENTITY_TYPE_NAME_FAKE_PEOPLE) return;
  if (world::IsTooFar(*caster, XMLManager::spell, cast->spell_id)) return;

  world::LogMessage("OtherCastSpellResp spell_id={},target_id={}", cast->spell_id, cast->target_id);
  SkillManager& skills = *caster->skillManager;
  if (isFollower) {
    skills.OnFollowerSkillPlayByServer(static_cast<int32_t>(cast->spell_id), cast->target_id);
  } else {
    skills.PlaySkillByServer(*cast);
  }
}

void PlayerSkillManager::SpellDamageResp(std::string_view message) {
  TellOfAction<PbSpellDamageInfo>(message, [](SkillManager& skills, const PbSpellDamageInfo& hits) {
    world::LogMessage("SpellDamageResp spell_id={},caster_id={},action_id{}", hits.spell_id, hits.caster_id,
                      hits.action_id);
    skills.JudgeSkillActionByServer(hits);
  });
}

void PlayerSkillManager::SpellActionResp(std::string_view message) {
  TellOfAction<PbSpellAction>(message, [](SkillManager& skills, const PbSpellAction& action) {
    world::LogMessage("SpellActionResp spell_id={},target_id={},action_id{}", action.spell_id,
                      action.target_id, action.action_id);
    skills.ActiveSkillActionByServer(action);
  });
}

void PlayerSkillManager::SpellActionOriginResp(std::string_view message) {
  TellOfAction<PbSpellActionOrigin>(message, [](SkillManager& skills, const PbSpellActionOrigin& origin) {
    world::LogMessage("SpellActionOriginResp spell_id={},caster_id={},action_id{}", origin.spell_id,
                      origin.caster_id, origin.action_id);
    skills.OnSetActionOriginByServer(origin);
  });
}

void PlayerSkillManager::SpellCdChangeResp(std::string_view message) {
  enum { Group, Skill };
  const auto changes = GameProtoUtils::ParseProto<PbCdChangeSpells>(message);
  if (!changes) return;
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  for (const PbSpellCdUnit& change : changes->cd_change_spells) {
    if (!player || !player->skillManager) return;  // the scripts hear of each change, and have ended him
    SkillManager& skills = *player->skillManager;
    const auto id = static_cast<int32_t>(change.spell_id);
    if (change.type == Skill) skills.ChangeCD(id, change.change_cd);
    if (change.type == Group) skills.ChangeSkillGroupCD(id, change.change_cd);
  }
}

void PlayerSkillManager::OnPlayerSkillInfoChange() {
  if (!isInit) return;
  for (size_t i = 0; i < told.size(); ++i) ShowButton(static_cast<SkillButton>(i + 1), told[i]);
}
