#include "world/player/player_skill_preview_manager.h"

#include "act/actor/act_actor.h"
#include "engine/core/entity/entity_mgr.h"
#include "foundation/events/event_dispatcher.h"
#include "platform/scene/scene.h"
#include "platform/types/type_registry.h"
#include "support/assets_test.h"
#include "world/entity/entity_player.h"

namespace test {
namespace {
using namespace platform;

class SkillPreviews : public AssetsTest {
 protected:
  SkillPreviews() {
    Put("Stage.u", BundleWriter().Add("SkillPreviewStage", "template", "{}"));
    Put("Duel.u", BundleWriter().Add("Duel", "template", R"({"children": [{"name": "CG1v1Go"}]})"));
    Start({{"Stage.u"}, {"Duel.u"}},
          {{"Characters/SkillPreview/SkillPreviewStage.prefab", {"Stage.u"}}, {Duel, {"Duel.u"}}});
    Pool().GetResMapping = decltype(Pool().GetResMapping)::Unowned([this](std::string_view path) {
      return std::string(hasAllPacks ? path : "Characters/NPC/EmptyNPC.prefab");
    });
    player.vocation = 2;
    EntityPlayer::Shared().Player = player;
    Step(0);
  }

  static void ServeBy(std::string_view className) {
    EntityMgr::Instance().RegisterDefaultEntityType(TypeRegistry::Instance().Get(className));
  }
  // The names of what persists in the preview.
  static std::vector<std::string> ListHeld() {
    Finish();
    std::vector<std::string> names;
    for (const Ref<SceneObject>& object : Scenes::Find("SkillPreviewHolder")->GetChildren())
      names.push_back(object->GetName());
    return names;
  }
  static Ref<EntityCreature> Copy() { return EntityPlayer::Shared().ShowPlayer; }

  static constexpr const char* Duel = "Characters/SkillPreview/CG1v1Go.prefab";

  EntityPlayer player;
  PlayerSkillPreviewManager& preview = PlayerSkillPreviewManager::GetInstance();
  bool hasAllPacks = true;
};

TEST_F(SkillPreviews, KeepTheirStageAndMakeACopyForEachVisit) {
  ServeBy("EntityCreature");
  preview.OnPlayerEnterWorld();
  EXPECT_THAT(ListHeld(), testing::ElementsAre("SkillPreviewStage(Clone)"));
  const Ref<SceneObject> stage = Scenes::Find("SkillPreviewStage(Clone)");
  EXPECT_EQ(stage->GetTransform().GetPosition(), (Vector3{-1000, 0, -1000}));
  EXPECT_EQ(stage->GetTransform().GetWorldScale(), (Vector3{10, 1, 10}));
  EXPECT_EQ(Copy()->entityType, "SkillShowAvatar");
  EXPECT_EQ(Copy()->vocation, 2);

  preview.SetTransform();  // it has no model yet
  Copy()->actor = SceneObject::Create("model")->Add<ACTActor>();
  preview.SetTransform();
  Scenes::Unload(Scenes::Active());
  EXPECT_THAT(ListHeld(), testing::ElementsAre("SkillPreviewStage(Clone)", "model"));

  const uint32_t first = Copy()->id;
  preview.OnPlayerLeaveWorld();
  EXPECT_FALSE(Copy() || EntityMgr::Instance().HasEntity(first));
  preview.OnPlayerEnterWorld();
  EXPECT_TRUE(Copy());
  EXPECT_EQ(ListHeld().size(), 1u);
}

TEST_F(SkillPreviews, TakeAStageThatStandsAndDoWithoutACopy) {
  SceneObject::Create("SkillPreviewStage(Clone)");
  ServeBy("EntityDropItems");
  preview.OnPlayerEnterWorld();
  EXPECT_THAT(ListHeld(), testing::IsEmpty());
  EXPECT_FALSE(Copy());
  preview.OnPlayerLeaveWorld();
}

TEST_F(SkillPreviews, TellOfAMissingStage) {
  Start({}, {});
  ServeBy("EntityCreature");
  preview.OnPlayerEnterWorld();
  preview.LoadCG1v1();
  Step(1.1);
  EXPECT_THAT(ListHeld(), testing::IsEmpty());
  EXPECT_THAT(TakeLog(),
              testing::Contains(testing::HasSubstr(
                  "CreateActor modelName:Characters/SkillPreview/SkillPreviewStage.prefab is null")));
}

TEST_F(SkillPreviews, BringTheDuelASecondAfterItsPack) {
  const auto count = [] {
    Finish();
    int found = 0;
    for (const Ref<Transform>& place : Scenes::FindAll<Transform>())
      found += place->GetOwner().GetName() == "CG1v1Go";
    return found;
  };
  const auto finishPacks = [] { EventDispatcher::TriggerEvent("OnActionAllPackageFinish", true); };
  hasAllPacks = false;
  preview.LoadCG1v1();
  Step(2);
  EXPECT_EQ(count(), 0);
  hasAllPacks = true;
  finishPacks();
  Step(0.5);
  EXPECT_EQ(count(), 0);
  Step(0.6);
  EXPECT_EQ(count(), 1);
  finishPacks();
  preview.LoadCG1v1();
  Step(1.1);
  EXPECT_EQ(count(), 1);

  Destroy(Scenes::Find("CG1v1Go"));
  preview.LoadCG1v1();
  preview.LoadCG1v1();
  Step(1.1);
  EXPECT_EQ(count(), 2) << "nothing stood at the second request";
}
}  // namespace
}  // namespace test
