#include "combat/target/guide_arrow.h"

#include "act/actor/act_actor.h"
#include "combat/target/targets_test.h"
#include "platform/scene/scene.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;

class GuideArrows : public TargetsTest {
 protected:
  static Ref<SceneObject> Find() { return Scenes::Find("GuideArrow(Clone)"); }
};

TEST_F(GuideArrows, FloatOverTheTarget) {
  constexpr Vector3 OutOfSight{-1000, -1000, -1000};
  const Transform& arrow = Find()->GetTransform();
  EXPECT_EQ(arrow.GetPosition(), OutOfSight);
  EXPECT_FALSE(Find()->GetScene() == Scenes::Active()) << "it outlives the scene";
  const Ref<EntityCreature> wolf = Meet("Monster", 5);
  player->SetTargetId(wolf->id);
  const auto head = [&] {
    return wolf->actor->boneController->GetBoneByName("slot_billboard")->GetPosition();
  };
  EXPECT_EQ(arrow.GetPosition(), head());
  wolf->position.x = 9;
  wolf->actor->SetPosition(wolf->position);
  Step();
  EXPECT_EQ(arrow.GetPosition(), head());
  lock->ClearTarget();
  EXPECT_EQ(arrow.GetPosition(), OutOfSight);
}

TEST_F(GuideArrows, GoWithThePlayerAlsoIfTheyComeLater) {
  const Ref<SceneObject> arrow = Find();
  Leave(player);
  Step();
  EXPECT_FALSE(arrow);
  Registry().CreateEntity(PlayerId, "PlayerAvatar", {});
  Registry().DestroyEntity(PlayerId);
  Finish();
  EXPECT_FALSE(Find());
}
}  // namespace
}  // namespace combat
