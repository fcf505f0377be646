#include "hud/models/player_model_component.h"

#include <set>

#include "platform/physics/character_capsule.h"
#include "platform/render/particle_renderer.h"
#include "platform/scene/layers.h"
#include "platform/ui/ui_rect.h"
#include "support/near.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "world/player/player_skill_preview_manager.h"
#include "world/player/players_test.h"

namespace hud {
namespace {
using namespace platform;
using test::IsNear;
using testing::ElementsAre;

// Two parts of 200 x 300 in a panel, which scripts know as `part` and `other`. `Fetch` makes one show him.
struct PlayersInPanels : world::PlayersTest {
  PlayersInPanels() {
    for (const char* name : {"part", "other"}) {
      const Ref<SceneObject> part = SceneObject::Create(name, panel);
      UiRect::Of(*part).SetSize({200, 300});
      LuaDriver::Instance()->GetState().Globals().Set(name, part->Add("PlayerModelComponent"));
    }
    Run("function Fetch(part) part:SetStartSetting({x=0, y=0, z=0}, {x=0, y=0, z=0}, 1) end");
  }

  // The layers of all that one sees of him.
  template <class Kind = Renderer> static std::set<std::string_view> ListLayers(const SceneObject& model) {
    std::set<std::string_view> layers;
    for (const Ref<Kind>& renderer : model.GetAllInChildren<Kind>())
      layers.insert(Layers::NameOf(renderer->GetOwner().GetLayer()));
    return layers;
  }

  SceneObject& panel = *SceneObject::Create("panel");
};

TEST_F(PlayersInPanels, AreBorrowedFromTheirStage) {
  Run("Fetch(part)");  // there is none yet
  Enter();
  Run("Fetch(part)");  // he has no model yet
  const Ref<EntityCreature> copy = EntityPlayer::Shared().ShowPlayer;
  Dress(copy, Guard);
  SceneObject& model = copy->actor->GetOwner();
  const float height = model.Get<CharacterCapsule>()->GetHeight();
  for (const float scale : {0.5f, 1.0f}) {
    Run(fmt::format("part:SetStartSetting({{x=1, y=2, z=3}}, {{x=0, y=90, z=0}}, {})", scale));
    EXPECT_EQ(model.GetParent()->GetName(), "part");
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
  Run("part:ShowFx() it:SetCurWing(901, 1, 0, 0, 0, 0)");
  Finish();
  EXPECT_THAT(ListLayers(model), ElementsAre("Actor", "Bloom")) << "the panel has let him go";
  Destroy(Ref(panel));
  Step();
  ASSERT_TRUE(copy->actor);
  EXPECT_EQ(model.GetTransform().GetPosition(), PlayerSkillPreviewManager::GetInstance().initPos);
  EXPECT_THAT(model.GetTransform().GetWorldScale(), IsNear(Vector3::One));
}

TEST_F(PlayersInPanels, ShowWhatTheyPutOnThere) {
  SortOrderedRenderAgent::Shared().refreshByPanels = false;
  panel.Add<SortOrderedRenderAgent>();
  Enter();
  const Ref<EntityCreature> copy = EntityPlayer::Shared().ShowPlayer;
  Dress(copy, Guard);
  Run("Fetch(part) part:HideFx() it:SetCurWeapon(103, 1, 0, 0, 0, 0)");
  Finish();
  const SceneObject& model = copy->actor->GetOwner();
  for (const Ref<Renderer>& renderer : model.GetAllInChildren<Renderer>())
    EXPECT_EQ(renderer->sortingOrder, 1) << renderer->GetOwner().GetName();
  EXPECT_THAT(ListLayers<ParticleRenderer>(model), ElementsAre("Bloom")) << "they stay hidden";
  Run("part:ShowFx()");
  EXPECT_THAT(ListLayers(model), ElementsAre("UI"));
  Run("Fetch(other) part:HideFx()");
  EXPECT_THAT(ListLayers(model), ElementsAre("UI")) << "the first part has let him go";
}
}  // namespace
}  // namespace hud
