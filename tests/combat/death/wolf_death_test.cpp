#include "act/actor/act_actor.h"
#include "act/actor/actor_shake.h"
#include "act/system/act_layer_utils.h"
#include "act/system/act_system_adapter.h"
#include "combat/death/actor_death_controller.h"
#include "engine/core/constants/entity_config.h"
#include "resource/sample_content_test.h"
#include "world/entity/entity_creature.h"
#include "world/entity/game_object_pool_manager.h"

namespace combat {
namespace {
using namespace platform;

// The wolf of the sample content, with the client's own pool and records.
class WolfDeath : public test::SampleContentTest {
 protected:
  static constexpr int32_t Wolf = 1001;

  WolfDeath() {
    ACTLayerUtils::Init();
    ACTSystemAdapter::InitACTSystem({});
    Settle();
    Finish();
    TakeLog();
  }

  Ref<ACTActor> Take() {
    Ref<ACTActor> taken;
    const auto take = Action<Ref<ACTActor>>::Unowned([&](Ref<ACTActor> actor) { taken = actor; });
    GameObjectPoolManager::GetInstance().CreateActorGameObject(Wolf, take, true);
    Finish();
    return taken;
  }
};

TEST_F(WolfDeath, RaisesDustAndLeavesItsModelToTheNextWolf) {
  const Ref<ACTActor> model = Take();
  ASSERT_TRUE(model && model->GetOwner().Get<ActorShake>());
  EntityCreature wolf;
  wolf.actor = model;
  wolf.entityType = EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER;
  wolf.monsterId = Wolf;
  const Ref<ActorDeathController> death = model->GetOwner().Get<ActorDeathController>();
  ASSERT_TRUE(death);
  death->SetEntityInfo(Ref(wolf));

  death->OnDeath();
  Step(1.0 / 60, 100);
  EXPECT_THAT(TakeLog(), test::Lines("ACTHandler.OnEvent"));
  EXPECT_TRUE(model->animationController->IsInState("die"));
  EXPECT_LT(model->GetPosition().y, -0.2f);
  Step(1.0 / 60, 30);
  EXPECT_FALSE(wolf.actor);
  EXPECT_EQ(Take(), model);
  EXPECT_FALSE(death);
  EXPECT_EQ(model->GetPosition(), Vector3::Zero);
  EXPECT_FALSE(model->animationController->IsInState("die"));
}
}  // namespace
}  // namespace combat
