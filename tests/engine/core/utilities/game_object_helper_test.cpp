#include "engine/core/utilities/game_object_helper.h"

#include "engine/core/utilities/screen_utils.h"
#include "platform/scene/layers.h"
#include "platform/ui/ui_rect.h"
#include "support/near.h"
#include "support/world_test.h"

namespace {
using namespace platform;
using test::IsNear;
using test::Raises;

class GameObjectHelperTest : public test::WorldTest {
 protected:
  GameObjectHelperTest() {
    panel->GetTransform().SetLocalPlacement({.position = {100, 0, 0}, .rotation = {}, .scale = {2, 2, 2}});
    item->GetTransform().SetLocalPlacement({.position = {1, 2, 3}, .rotation = {}, .scale = {5, 5, 5}});
  }

  const Ref<SceneObject> panel = SceneObject::Create("panel");
  const Ref<SceneObject> window = SceneObject::Create("window");
  const Ref<SceneObject> list = SceneObject::Create("list", window);
  const Ref<SceneObject> item = SceneObject::Create("item", list);
};

TEST_F(GameObjectHelperTest, ACloneKeepsItsLocalPositionAndLosesItsScale) {
  const auto clone = GameObjectHelper::CloneGameObject(*window, "list/item", panel);
  EXPECT_EQ(clone->GetParent(), panel);
  EXPECT_THAT(clone->GetTransform().GetLocalPosition(), IsNear({1, 2, 3}));
  EXPECT_THAT(clone->GetTransform().GetLocalScale(), IsNear(Vector3::One));

  EXPECT_THAT([&] { GameObjectHelper::CloneGameObject(*window, "item", panel); },
              Raises("\"window\" has no child \"item\""));
}

TEST_F(GameObjectHelperTest, ACopyOfATemplateGetsTheComponentAndOneRectangle) {
  struct Row : Component {};
  const Ref<Row> first = GameObjectHelper::AddByTemplate<Row>(*item, panel);
  EXPECT_FALSE(item->Get<Row>() || item->Get<UiRect>());
  EXPECT_EQ(first->GetOwner().GetParent(), panel);
  EXPECT_THAT(GameObjectHelper::GetRectPosition(first->GetOwner()), IsNear(Vector2{1, 2}));
  EXPECT_THAT(first->GetTransform().GetLocalScale(), IsNear({5, 5, 5}));

  list->Add<UiRect>()->SetSizeDelta({400, 400});
  item->Add<UiRect>()->SetAnchorMax({1, 1});
  const Ref<Row> second = GameObjectHelper::AddByTemplate<Row>(*item);
  EXPECT_EQ(second->GetOwner().GetParent(), list);
  EXPECT_EQ(second->GetOwner().Get<UiRect>()->GetWorldCorners(), item->Get<UiRect>()->GetWorldCorners());
}

TEST_F(GameObjectHelperTest, PlacesARectangleByItsAnchorsOrItsTransform) {
  EXPECT_THAT([&] { GameObjectHelper::SetPosition(*item, {}); }, Raises("\"item\" has no rectangle"));

  panel->Add<UiRect>()->SetSizeDelta({200, 100});
  GameObjectHelper::SetGameObjectParam(*item, panel);
  item->Get<UiRect>()->SetAnchorMin({1, 1});
  item->Get<UiRect>()->SetAnchorMax({1, 1});
  GameObjectHelper::SetRectPosition(*item, {-10, -20});
  GameObjectHelper::SetZ(item->GetTransform(), 7);
  EXPECT_THAT(item->GetTransform().GetLocalPosition(), IsNear({90, 30, 7}));

  GameObjectHelper::SetPosition(*item, Vector3::Zero);
  GameObjectHelper::SetLocalScale(*item, {3, 3, 3});
  EXPECT_THAT(GameObjectHelper::GetRectPosition(*item), IsNear(Vector2{-100, -50}));
  EXPECT_THAT(item->GetTransform().GetWorldScale(), IsNear({6, 6, 6}));
}

TEST_F(GameObjectHelperTest, ThePointOfANodeEndsInTheObjectsOwnSpace) {
  GameObjectHelper::TransformToNodePosition(*item, *panel, {3, 6, 4});  // (106, 12, 8) in the world
  EXPECT_THAT(item->GetTransform().GetLocalPosition(), IsNear({21, 2, 1}));
}

TEST_F(GameObjectHelperTest, ALayerByNamePassesOverInactiveChildren) {
  const auto layers = [&] { return std::tuple(window->GetLayer(), list->GetLayer(), item->GetLayer()); };
  const int ui = Layers::NumberOf("UI"), wall = Layers::NumberOf("Wall");
  GameObjectHelper::ChangeGameObjectLayer(*window);
  EXPECT_EQ(layers(), std::tuple(ui, ui, ui));

  list->SetActive(false);
  GameObjectHelper::ChangeGameObjectLayer(*window, "Wall");
  EXPECT_EQ(layers(), std::tuple(wall, ui, ui));
  GameObjectHelper::ChangeGameObjectLayer(*list, "Wall");
  EXPECT_EQ(layers(), std::tuple(wall, wall, ui));
  GameObjectHelper::ChangeGameObjectAllLayer(*window, 9);
  EXPECT_EQ(layers(), std::tuple(9, 9, 9));

  EXPECT_THAT([&] { GameObjectHelper::ChangeGameObjectLayer(*window, "Attic"); }, Raises("\"Attic\""));
}

TEST_F(GameObjectHelperTest, TheScreenIsAsItWasLastMeasured) {
  ScreenUtils::Instance() = {800, 600};
  const std::pair<Vector2, bool> cases[] = {
      {{0, 0}, true}, {{799, 599}, true}, {{800, 0}, false}, {{0, 600}, false}, {{-1, 0}, false},
  };
  for (const auto& [point, inside] : cases) {
    EXPECT_EQ(GameObjectHelper::CheckPositionIsInScreen(point), inside) << point.x << " " << point.y;
  }
}
}  // namespace
