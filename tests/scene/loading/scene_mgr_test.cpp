#include "scene/loading/scene_mgr.h"

#include "platform/render/scene_look.h"
#include "scene/loading/scenes_test.h"

namespace {
using namespace platform;
using testing::ElementsAre;

using SceneLoads = test::ScenesTest;

TEST_F(SceneLoads, BringAllThatASceneNamesAndTakeItAwayAgain) {
  Enter(At("A"));
  EXPECT_EQ(heard, "A");
  EXPECT_THAT(Standing(), ElementsAre("A", "A.Town(Clone)", "A.Wood(Clone)"));
  EXPECT_EQ(Sky(), "Day");
  EXPECT_EQ(SceneLook::Instance().lightmaps.size(), 1u);

  Enter(At("B"));
  EXPECT_EQ(heard, "AB");
  EXPECT_THAT(Standing(), ElementsAre("B", "B.Town(Clone)", "B.Wood(Clone)"));
  EXPECT_THAT(Held(),
              ElementsAre("Scenes$B$B_p$0_light.png.u", "Scenes$B$B_p$B.prefab.u",
                          "Scenes$B$B_p$Town.prefab.u", "Scenes$B$B_p$Wood.prefab.u", "Sky$Day.mat.u"));
}
}  // namespace
