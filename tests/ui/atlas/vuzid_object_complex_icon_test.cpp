#include "ui/atlas/vuzid_object_complex_icon.h"

#include "support/near.h"
#include "support/tables.h"
#include "ui/atlas/atlas_test.h"

namespace {
using namespace platform;

class ComplexIcons : public ui::AtlasTest {
 protected:
  ComplexIcons() {
    test::SetRows("icon_item", {"<id>1</id><icon>Leaf</icon>", "<id>2</id><icon>Cloud</icon>"});
    test::SetRows("icon_anim", {"<id>1</id><icon>Root,Seed</icon>"});
    test::SetRows("icon_complex",
                  {// a leaf that turns without end, over an animation that grows
                   "<id>1</id><type>5:2,1;2:4,1,1,1,3,1</type><anim_params>1:1,0,1</anim_params>"
                   "<rotation_params>1:0,90,1.9,2,1,0</rotation_params>"
                   "<scale_params>1:1,2,0.5,2,2</scale_params>",
                   // a cloud that grows, and a leaf that turns
                   "<id>2</id><type>1:3,1;2:2,1</type><scale_params>1:1,2,0.5,1,2</scale_params>"
                   "<rotation_params>1:0,90,1,1,1,0</rotation_params>",
                   // an animation
                   "<id>7</id><type>1:1,1</type><anim_params>1:1,0,1</anim_params>",
                   // damaged ones
                   "<id>3</id><type>1:3,7</type><scale_params>1:1,2,0.5,1,2</scale_params>",
                   "<id>4</id><type>1:3</type><scale_params>1:1,2,0.5,1,2</scale_params>",
                   "<id>5</id><type>1:3,1</type><scale_params>1:1,2</scale_params>"});
    UiRect::Of(object).SetSize({60, 50});
  }

  const Transform& Layer(int number) const { return object.GetChild(number)->GetTransform(); }
  std::string ShownIn(int layer) const { return AtlasTest::ShownIn(Layer(layer).GetOwner()); }

  SceneObject& object = *SceneObject::Create("icon", canvas->GetOwner());
  VUzidObjectComplexIcon& icon = *object.Add<VUzidObjectComplexIcon>();
};

TEST_F(ComplexIcons, KeepOnlyWhatTheNewRowGivesALayer) {
  SceneObject::Create("item", object)->SetActive(false);
  icon.StartPlay();
  icon.AddComplexIcon(1);
  Arrive();
  EXPECT_EQ(ShownIn(1), "Leaf");
  EXPECT_EQ(UiRect::Of(*object.GetChild(1)).GetRect().Size(), Vector2(60, 50));
  EXPECT_THAT(WatchFrames(*object.GetChild(2), 4), testing::IsSupersetOf({"Root", "Seed"}));
  EXPECT_EQ(Layer(1).GetEulerAngles(), Vector3::Zero);
  icon.StartPlay();
  Step(0.5);
  EXPECT_THAT(Layer(1).GetEulerAngles(), test::IsNear(Vector3{0, 0, 45}));
  EXPECT_THAT(Layer(2).GetLocalScale(), test::IsNear(Vector3::One * 2));

  icon.AddComplexIcon(2);
  Arrive();
  EXPECT_EQ(ShownIn(1), "Cloud");
  EXPECT_EQ(Layer(1).GetEulerAngles(), Vector3::Zero);
  EXPECT_THAT(WatchFrames(*object.GetChild(2), 4), testing::Each("Leaf"));
  EXPECT_EQ(Layer(2).GetLocalScale(), Vector3::One);

  icon.AddComplexIcon(7);
  EXPECT_FALSE(object.GetChild(2)->IsActive());
  icon.AddComplexIcon(2);
  EXPECT_EQ(ShownIn(2), "Leaf") << "without a load";
  EXPECT_EQ(object.GetChildCount(), 3);
}

TEST_F(ComplexIcons, TellTheirCallerWhatTheTableLacks) {
  SceneObject::Create("item", object);
  icon.AddComplexIcon(2);
  const struct {
    int32_t row;
    const char* message;
  } cases[] = {{3, "has no params 7"}, {4, "a kind has no params"}, {5, "kind 3 needs 5 params"}, {6, "6"}};
  for (const auto& one : cases) {
    EXPECT_THAT([&] { icon.AddComplexIcon(one.row); }, test::Raises(one.message));
    icon.StartPlay();
    Step(0.5, 2);
    EXPECT_EQ(Layer(1).GetLocalScale(), Vector3::One) << "nothing plays";
  }
  EXPECT_THAT(TakeLog(), test::Lines("icon_complex.xml"));
}

TEST_F(ComplexIcons, NeedATemplate) {
  for (int i = 0; i < 2; ++i) icon.AddComplexIcon(1);
  icon.StartPlay();
  EXPECT_THAT(TakeLog(), test::Lines("VUzidObjectComplexIcon of \"icon\" has no child item"));
}
}  // namespace
