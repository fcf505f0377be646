#include "hud/models/player_model_component.h"

#include "platform/physics/character_capsule.h"
#include "platform/ui/ui_rect.h"
#include "support/near.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "world/player/player_skill_preview_manager.h"
#include "world/player/players_test.h"

namespace hud {
namespace {
using namespace platform;
using test::IsNear;

// A part of 200 x 300 in a panel, which scripts know as `part`.
struct PlayersInPanels : world::PlayersTest {
  PlayersInPanels() {
    UiRect::Of(*panel).SetSize({200, 300});
    LuaDriver::Instance()->GetState().Globals().Set("part", panel->Add("PlayerModelComponent"));
  }
  const Ref<SceneObject> panel = SceneObject::Create("panel");
};

TEST_F(PlayersInPanels, AreBorrowedFromTheirStage) {
  Run("part:SetStartSetting({x=0, y=0, z=0}, {x=0, y=0, z=0}, 1)");  // there is none yet
  Enter();
  const Ref<EntityCreature> copy = EntityPlayer::Shared().ShowPlayer;
  Dress(copy, Guard);
  SceneObject& model = copy->actor->GetOwner();
  const float height = model.Get<CharacterCapsule>()->GetHeight();
  for (const float scale : {0.5f, 1.0f}) {
    Run(fmt::format("part:SetStartSetting({{x=1, y=2, z=3}}, {{x=0, y=90, z=0}}, {})", scale));
    EXPECT_EQ(model.GetParent(), panel);
    EXPECT_THAT(model.GetTransform().GetLocalPosition(), IsNear({101, 2, 3}));
    EXPECT_THAT(model.GetTransform().GetLocalScale(), IsNear(Vector3::One * (scale * 300 / height)));
    EXPECT_THAT(model.GetTransform().GetLocalEulerAngles(), IsNear({0, 90, 0}));
    Step();
    EXPECT_EQ(model.GetAllInChildren<SortOrderedRenderAgent>().size(), 1u);
  }
  const auto describe = [&] {
    return fmt::format("{}, still {}, capsule {}", copy->actor->GetLayer(),
                       copy->actor->actorController->isStatic, model.Get<CharacterCapsule>()->IsEnabled());
  };
  EXPECT_EQ(describe(), "UI, still true, capsule false");

  Run("it:ResetSkillShowAvater()");
  EXPECT_EQ(describe(), "Actor, still false, capsule true");
  Destroy(panel);
  Step();
  ASSERT_TRUE(copy->actor);
  EXPECT_EQ(model.GetTransform().GetPosition(), PlayerSkillPreviewManager::GetInstance().initPos);
  EXPECT_THAT(model.GetTransform().GetWorldScale(), IsNear(Vector3::One));
}
}  // namespace
}  // namespace hud
