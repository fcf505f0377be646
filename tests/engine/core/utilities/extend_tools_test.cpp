#include "engine/core/utilities/extend_tools.h"

#include "support/near.h"
#include "support/world_test.h"

namespace {
using namespace platform;
using ExtendToolsTest = test::WorldTest;

TEST_F(ExtendToolsTest, FindsOwnChildrenFirstAndThenDepthFirst) {
  const auto root = SceneObject::Create("root");
  const auto arm = SceneObject::Create("arm", root);
  const auto hand = SceneObject::Create("hand", arm);
  const auto deepSlot = SceneObject::Create("slot", hand);
  SceneObject::Create("tail", arm);
  const auto tail = SceneObject::Create("tail", root);
  SceneObject::Create("slot", tail);
  arm->SetActive(false);

  const std::pair<const char*, Ref<SceneObject>> cases[] = {
      {"tail", tail}, {"slot", deepSlot}, {"hand/slot", deepSlot}, {"root", nullptr}, {"arm/slot", nullptr},
  };
  for (const auto& [name, found] : cases) EXPECT_EQ(ExtendTools::FindChildByName(*root, name), found) << name;
}

TEST_F(ExtendToolsTest, AResetPutsAnObjectOnItsParentAndKeepsItsScale) {
  const auto parent = SceneObject::Create("parent");
  parent->GetTransform().SetLocalPlacement(
      {.position = {1, 2, 3}, .rotation = Quaternion::FromEuler({0, 90, 0})});
  Transform& child = SceneObject::Create("child", parent)->GetTransform();
  child.SetLocalPlacement({{4, 5, 6}, Quaternion::FromEuler({10, 20, 30}), {2, 2, 2}});

  ExtendTools::ResetPositionAngles(child);
  EXPECT_THAT(child.GetPosition(), test::IsNear({1, 2, 3}));
  EXPECT_THAT(child.GetForward(), test::IsNear(Vector3::Right));
  EXPECT_EQ(child.GetLocalScale(), (Vector3{2, 2, 2}));
}

TEST_F(ExtendToolsTest, AnOnlyComponentReplacesTheOldOne) {
  struct Mark : Component {};
  const auto object = SceneObject::Create("object");
  const Ref<Mark> first = ExtendTools::AddComponentOnlyOne<Mark>(*object);
  ASSERT_TRUE(first);
  const Ref<Mark> second = ExtendTools::AddComponentOnlyOne<Mark>(*object);
  EXPECT_FALSE(first);
  EXPECT_THAT(object->GetAllInChildren<Mark>(), testing::ElementsAre(second));
}
}  // namespace
