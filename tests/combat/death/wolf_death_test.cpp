#include "act/actor/actor_shake.h"
#include "act/actor/pooled_characters_test.h"
#include "act/effects/act_visual_fx_manager.h"
#include "combat/death/actor_death_controller.h"
#include "engine/core/constants/entity_config.h"
#include "world/entity/entity_creature.h"

namespace combat {
namespace {
using namespace platform;
using WolfDeath = act::PooledCharactersTest;

TEST_F(WolfDeath, RaisesDustAndIsOverSoon) {
  const Ref<ACTActor> model = Take(Wolf);
  ASSERT_TRUE(model && model->GetOwner().Get<ActorShake>());
  EntityCreature wolf;
  wolf.actor = model;
  wolf.entityType = EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER;
  wolf.SetMonsterId(Wolf);
  const Ref<ActorDeathController> death = model->GetOwner().Get<ActorDeathController>();
  ASSERT_TRUE(death);
  death->SetEntityInfo(Ref(wolf));

  death->OnDeath();
  bool hasDust = false;
  for (int frame = 0; frame < 100; ++frame) {
    Step(1.0 / 60);
    hasDust |= ACTVisualFXManager::GetInstance().CountLive() > 0;
  }
  EXPECT_TRUE(hasDust);
  EXPECT_TRUE(model->animationController->IsInState("die"));
  EXPECT_LT(model->GetPosition().y, -0.2f);
  Step(1.0 / 60, 30);
  EXPECT_FALSE(wolf.actor || death);
}
}  // namespace
}  // namespace combat
