/*
 * Checks that a pair of ignored layers is one entry whichever layer is named first, and that a box
 * described in JSON keeps its shape and flags when its object is copied.
 */
#include "platform/physics/box_collider.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "platform/scene/description.h"
#include "support/world_test.h"

namespace platform {
namespace {
using testing::ElementsAre, testing::Pair;
using Physics = test::WorldTest;

TEST_F(Physics, ALayerPairIsIgnoredFromEitherSideUntilItIsTakenBack) {
  IgnoredLayerPairs::Set(9, 3, true);
  IgnoredLayerPairs::Set(31, 0, true);
  IgnoredLayerPairs::Set(4, 4, true);
  EXPECT_TRUE(IgnoredLayerPairs::Contains(3, 9));
  EXPECT_FALSE(IgnoredLayerPairs::Contains(9, 9));

  IgnoredLayerPairs::Set(3, 9, false);
  // Entries come with the lower layer first, so (31, 0) is listed as (0, 31). The entry made as
  // (9, 3) is gone because (3, 9) names the same pair.
  EXPECT_THAT(IgnoredLayerPairs::List(), ElementsAre(Pair(0, 31), Pair(4, 4)));
  EXPECT_THAT([] { IgnoredLayerPairs::Set(-1, 3, true); }, test::Raises("no pair of layers"));
  // 31 was accepted above and 32 is refused, so layers run from 0 to 31.
  EXPECT_THAT([] { IgnoredLayerPairs::Set(3, 32, true); }, test::Raises("no pair of layers"));
}

TEST_F(Physics, ACopyOfADescribedBoxHasItsShape) {
  const Ref<SceneObject> gate = MakeTemplate(R"({"components": [{"type": "BoxCollider", "fields":
      {"center": {"x": 0, "y": 1, "z": 0}, "size": {"x": 4, "y": 2, "z": 1}, "isTrigger": true,
       "enabled": false}}]})");
  const Ref<BoxCollider> box = SceneObject::Copy(*gate)->Get<BoxCollider>();
  EXPECT_EQ(box->GetCenter(), Vector3(0, 1, 0));
  EXPECT_EQ(box->GetSize(), Vector3(4, 2, 1));
  EXPECT_TRUE(box->IsTrigger());
  EXPECT_FALSE(box->IsEnabled());
}
}  // namespace
}  // namespace platform
