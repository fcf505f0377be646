/*
 * Sets up the two fighters and the rows that tests of actions work with. The constructor prepares
 * both alike, moves the wolf ahead and makes the client judge. A test then writes a row through
 * DefineAction or DefineBlow and starts it with Begin, which goes straight to the caster's skill
 * manager.
 */
#include "combat/action/actions_test.h"

#include "act/actor/act_actor.h"
#include "engine/core/constants/battle_attri_config.h"
#include "platform/scene/transform.h"

namespace combat {
using namespace platform;

ActionsTest::ActionsTest() {
  DefineSkill(Skill, "");
  Prepare(player, Guard, 1);
  Prepare(wolf, Wolf, 2);
  Put(wolf, {0, 0, 5});
  Set(Client);
  // Drops the calls that the preparation caused, so that a test's first TakeCalls holds only its
  // own.
  TakeCalls();
}

void ActionsTest::Prepare(const Ref<EntityCreature>& creature, int32_t model, uint8_t camp) {
  Dress(creature, model);
  creature->actor->actorController->gravity = 0;
  creature->SetFace({});
  Put(creature, {});
  creature->faction_id = creature->clientCamp = camp;
  creature->hitRadius = 0;
  creature->SetBattleAttribute(battle_attri_config::ATTRI_ID_LEVEL, 1);
  creature->SetBattleAttribute(battle_attri_config::ATTRI_ID_HIT_RATE, 10000);
  creature->SetBattleAttribute(battle_attri_config::ATTRI_ID_PHY_ATK_BASE, 100);
  creature->max_hp = 1000;
  creature->SetCurHp(1000);
}

Ref<EntityCreature> ActionsTest::Meet(Vector3 place, uint32_t tag) {
  const Ref<EntityCreature> creature = Arrive("Monster", {}, tag);
  Prepare(creature, Wolf, 2);
  Put(creature, place);
  TakeCalls();
  return creature;
}

void ActionsTest::Put(const Ref<EntityCreature>& creature, Vector3 place) { creature->TeleportClient(place); }

void ActionsTest::DefineAction(int32_t id, std::string_view cells) {
  test::AddRows("spell_action", {fmt::format("<id>{}</id>{}", id, cells)});
  // Lets a test define an id again and get the new cells, not the record read before.
  CombatLogicObjectPool::ClearAllData();
}

// Of two cells with the same name the first counts.
void ActionsTest::DefineBlow(int32_t id, std::string_view cells) {
  // The caller's cells stand first and so win: an attack_region_arg of 100 shortens the reach from
  // 9 m to 1 m, too little for the wolf at 5 m.
  DefineAction(id, fmt::format("{}<region_judge_time>3</region_judge_time>"
                               "<attack_region_type>2</attack_region_type>"
                               "<attack_region_arg>900</attack_region_arg><target_type2>1</target_type2>"
                               "<target_max_count>9</target_max_count><dmg_type>1</dmg_type>",
                               cells));
}

void ActionsTest::Begin(const Ref<EntityCreature>& caster, int32_t action,
                        const Ref<EntityCreature>& target) {
  const Transform* const place = caster->GetTransform();
  caster->skillManager->AddSkillActionToSkillSubject(
      Skill, action, place ? place->GetLocalToWorld() : Matrix(), target ? target->id : 0);
}
}  // namespace combat
