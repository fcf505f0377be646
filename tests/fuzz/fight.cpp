/*
 * Sets up a small fight for the fuzzer, a player against a monster, and keeps it going. SetUp
 * loads the sample assets, starts the action system and registers the entity types; it has to run
 * before GoOn, which creates entities by those types. GoOn may be called again and again: it
 * restores whichever fighter is missing and has the player cast.
 */
#include "fuzz/fight.h"

#include "act/actor/act_actor.h"
#include "act/system/act_layer_utils.h"
#include "act/system/act_system_adapter.h"
#include "combat/data/combat_system_tools.h"
#include "combat/skill/skill_manager.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/world/async_mgr.h"
#include "platform/types/type_registry.h"
#include "proto/messages/spell_messages.h"
#include "support/sample_assets.h"
#include "support/tables.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace fuzz {
namespace {
constexpr uint32_t PlayerId = 0x80004, MonsterId = 0x80005, Skill = 1001;

// The creature comes at once, and its model in the next frames.
void Bring(uint32_t id, std::string_view type, int32_t model) {
  EntityMgr& all = EntityMgr::Instance();
  if (!all.HasEntity(id)) all.CreateEntity(id, type, {});
  const Ref<EntityCreature> creature = CombatSystemTools::GetCreatureByID(id);
  if (creature->actor) return;
  creature->hasActorDeathController = true;
  creature->SetMonsterId(model);
  creature->SetActor(model);
}
}  // namespace

void Fight::SetUp() {
  test::StartSampleAssets();
  ACTLayerUtils::Init();
  AsyncMgr::Instance().IsAsync = false;
  ACTSystemAdapter::InitACTSystem({});
  const EntityConfig& names = EntityConfig::Instance();
  const TypeRegistry& types = TypeRegistry::Instance();
  EntityMgr& all = EntityMgr::Instance();
  // Serves the type names that are not registered by themselves.
  all.RegisterDefaultEntityType(types.Get("EntityCreature"));
  all.RegisterEntityType(names.ENTITY_TYPE_NAME_PLAYER_AVATAR, types.Get("EntityPlayer"));
  all.RegisterEntityType(names.ENTITY_TYPE_NAME_MONSTER, types.Get("EntityCreature"));
  // An action with all that one can have.
  test::AddRows("spell_action",
                {"<id>7</id><effect_events>1001,13,0;1001,7,0,3;1001,7,100,2</effect_events>"
                 "<self_mov_type>1</self_mov_type><region_judge_time>2</region_judge_time>"
                 "<early_warning_type>1</early_warning_type><attack_region_type>2</attack_region_type>"
                 "<attack_region_arg>300</attack_region_arg><target_mov_type>2</target_mov_type>"
                 "<target_mov_arg>1,0,0,0,0,300,1000,800</target_mov_arg>"});
}

void Fight::GoOn() {
  // Wolf is a model and Skill a spell; that both are 1001 means nothing.
  constexpr int32_t Guard = 1, Wolf = 1001;
  const EntityConfig& names = EntityConfig::Instance();
  Bring(MonsterId, names.ENTITY_TYPE_NAME_MONSTER, Wolf);
  Bring(PlayerId, names.ENTITY_TYPE_NAME_PLAYER_AVATAR, Guard);
  // Safe to look up without a check, as Bring has just made sure of the player. The skill is
  // played as if the server had ordered it, with all other fields at their defaults.
  CombatSystemTools::GetCreatureByID(PlayerId)->skillManager->PlaySkillByServer({.spell_id = Skill});
}
}  // namespace fuzz
