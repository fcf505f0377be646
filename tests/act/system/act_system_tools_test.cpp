/*
 * Checks the helpers of ACTSystemTools for layers, bones, texts and debug lines. The fixture
 * builds a chain in which hero holds sword and sword holds spark, and Layers reads their layers in
 * that order. The layer test is one long sequence: each call starts from the layers, tags and
 * active states that the calls before it have left.
 */
#include "act/system/act_system_tools.h"

#include "act/act_test.h"
#include "act/system/act_layer_utils.h"
#include "platform/core/debug_lines.h"
#include "platform/core/device.h"
#include "platform/render/particle_renderer.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using testing::ElementsAre;
using Tools = ACTSystemTools;

class ActTools : public ActTest {
 protected:
  std::vector<int> Layers() const { return {hero->GetLayer(), sword->GetLayer(), spark->GetLayer()}; }

  const Ref<SceneObject> hero = SceneObject::Create("hero");
  const Ref<SceneObject> sword = SceneObject::Create("sword", hero);
  const Ref<SceneObject> spark = SceneObject::Create("spark", sword);
  const ACTLayerUtils& on = ACTLayerUtils::Instance();
};

TEST_F(ActTools, EffectsHaveLayersOfTheirOwn) {
  // The helpers have to reach inactive children too, so spark is switched off before it is tagged.
  spark->SetActive(false);
  spark->Add<ParticleRenderer>();
  Tools::SetFxTag(*hero);
  Tools::SetLayer(*hero, on.Actor, true);
  // When the tree goes to the Actor layer, the tagged spark goes to Bloom instead. On the Terrain
  // layer below it stays with the others.
  EXPECT_THAT(Layers(), ElementsAre(on.Actor, on.Actor, on.Bloom));
  Tools::SetLayer(*hero, on.Terrain, true);
  EXPECT_THAT(Layers(), ElementsAre(on.Terrain, on.Terrain, on.Terrain));
  Tools::SetLayer(*hero, on.Actor, false);
  EXPECT_THAT(Layers(), ElementsAre(on.Actor, on.Terrain, on.Terrain));

  // Sword now has the tag but no particle renderer. That separates the two calls below: the first
  // moves spark alone, the second goes by the tag and moves sword as well.
  sword->tag = Tools::FxTag;
  Tools::SetUIParticleLayerShow(*hero, true);
  EXPECT_THAT(Layers(), ElementsAre(on.Actor, on.Terrain, on.UI));
  Tools::SetUIFxLayerShow(*hero, true);
  EXPECT_THAT(Layers(), ElementsAre(on.Actor, on.UI, on.UI));
  Tools::SetUIParticleLayerShow(*hero, false);
  // Only the particles leave the UI layer, and they return to Bloom rather than to the Terrain
  // layer they had before.
  EXPECT_THAT(Layers(), ElementsAre(on.Actor, on.UI, on.Bloom));

  Tools::SetFxShow(*hero, true);
  EXPECT_TRUE(spark->IsActiveInTree());
  Tools::SetFxShow(*hero, false);
  EXPECT_TRUE(hero->IsActive());
  EXPECT_FALSE(sword->IsActive() || spark->IsActive());
}

TEST_F(ActTools, BonesAreFoundByNameAndPath) {
  const Ref<SceneObject> root = SceneObject::Create(Tools::Names::Instance().ROOT_NAME, hero);
  const Ref<SceneObject> arm = SceneObject::Create("arm", root);
  const Ref<SceneObject> deepHand = SceneObject::Create("hand", arm);
  const Ref<SceneObject> hand = SceneObject::Create("hand", root);
  // The hand directly below the root wins over the one below arm, although arm was created first.
  // The deeper one needs its path, "arm/hand".
  EXPECT_EQ(Tools::GetBone(*root, "hand"), hand);
  EXPECT_EQ(Tools::GetBone(*hero, "hand"), hand);
  EXPECT_EQ(Tools::GetBone(*hero, "arm/hand"), deepHand);
  // Spark is not below the bone root, so the search has to cover the rest of the tree. The object
  // that is asked is itself no match.
  EXPECT_EQ(Tools::GetBone(*hero, "spark"), spark);
  EXPECT_FALSE(Tools::GetBone(*hero, "hero"));

  // A path begins at the bone root if there is one above the bone, and otherwise at the top of the
  // tree.
  EXPECT_EQ(Tools::GetBonePath(*deepHand), "bone_root/arm/hand");
  EXPECT_EQ(Tools::GetBonePath(*root), "bone_root");
  EXPECT_EQ(Tools::GetBonePath(*spark), "hero/sword/spark");
}

TEST_F(ActTools, ReplaceOneText) {
  // The search starts at index 1, so the "a" at 0 is skipped and the one at 4 is replaced. A start
  // beyond the end leaves the text as it is.
  EXPECT_EQ(Tools::ReplaceFirst("a/b/a/a", "a", "cc", 1), "a/b/cc/a");
  EXPECT_EQ(Tools::ReplaceFirst("a/b", "a", "c", 1), "a/b");
  EXPECT_EQ(Tools::ReplaceFirst("a/b", "a", "c", 9), "a/b");
}

TEST_F(ActTools, DrawWhereSkillsSeekOnlyInTheEditor) {
  const auto draw = [] {
    Tools::DrawCircleRange({1, 0, 0}, 2);
    Tools::DrawSphereCast({}, {0, 0, 1}, 0.5f, 10);
  };
  draw();
  EXPECT_TRUE(DebugLines().empty());

  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  Restart();
  draw();
  const std::span<const DebugLine> lines = DebugLines();
  // The circle takes 360 lines of one degree each, and the sphere cast adds 144.
  ASSERT_EQ(lines.size(), 360 + 2 * 72);
  EXPECT_THAT(lines[89].to, test::IsNear({3, 0, 0}));   // a quarter turn
  EXPECT_THAT(lines[359].to, test::IsNear({1, 0, 2}));  // the last one looks ahead
  EXPECT_EQ(lines[0].seconds, 4);
  // The last line runs along the cast, 0.5 to the side of its axis and 10 long.
  EXPECT_THAT(lines.back().from, test::IsNear({-0.5f, 0, 0}));
  EXPECT_THAT(lines.back().to, test::IsNear({-0.5f, 0, 10}));
}
}  // namespace
}  // namespace act
