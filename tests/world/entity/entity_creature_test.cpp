#include "world/entity/entity_creature.h"

#include "act/actor/act_actor.h"
#include "support/game_test.h"

namespace test {
namespace {
using namespace platform;

using Creatures = GameTest;

TEST_F(Creatures, StandWhereTheirModelStands) {
  EntityCreature wolf;
  wolf.id = 7;
  EXPECT_FALSE(wolf.GetTransform() || ACTActor::Of(wolf));
  const Ref<SceneObject> model = SceneObject::Create("wolf");
  wolf.actor = model->Add<ACTActor>();
  wolf.actor->owner = Ref<Object>(static_cast<Entity&>(wolf));
  EXPECT_EQ(wolf.GetTransform(), &model->GetTransform());
  EXPECT_EQ(ACTActor::Of(wolf), wolf.actor);
  EXPECT_EQ(wolf.actor->GetActorOwner()->GetActorOwnerID(), 7);

  Destroy(model);
  EXPECT_FALSE(wolf.GetTransform() || ACTActor::Of(wolf));
}
}  // namespace
}  // namespace test
