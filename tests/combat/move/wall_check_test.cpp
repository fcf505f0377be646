#include "combat/move/wall_check.h"

#include "combat/death/deaths_test.h"
#include "engine/core/constants/physics_layer_define.h"
#include "platform/physics/box_collider.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;

// The flight of a body shows the ray along the middle. Here it is a ball, with a radius of 1 m.
using WallChecks = DeathsTest;

TEST_F(WallChecks, MayCastABall) {
  const int layer = PhysicsLayerDefine::Instance().LAYER_WALL;
  const WallCheck walls{.layers = Layers::Bit(layer), .middleRadius = 1, .slack = 0.01f};
  const Ref<ACTActor> body = MakeModel();
  EXPECT_FALSE(walls.Run(*body, {0, 0, 3.3f}).isShortened);
  EXPECT_FALSE(walls.Run(*body, {}).isShortened);

  const Ref<SceneObject> post = SceneObject::Create("post");
  post->SetLayer(layer);
  post->GetTransform().SetPosition({-0.8f, 0, 4});
  post->Add<BoxCollider>()->SetSize({0.1f, 6, 0.1f});
  const WallCheck::Result way = walls.Run(*body, {0, 0, 30});
  ASSERT_TRUE(way.wall);
  EXPECT_THAT(way.wall->point, test::IsNear({-0.75f, 0, 3.95f}));
  EXPECT_THAT(way.target, test::IsNear({0, 0, 3.0105f})) << "two radii and the slack before that";
}
}  // namespace
}  // namespace combat
