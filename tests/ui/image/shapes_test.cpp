#include "platform/controls/panel_test.h"
#include "platform/scene/description.h"
#include "support/game_test.h"
#include "support/near.h"
#include "ui/image/irregular_area.h"
#include "ui/image/not_rendering_image_wrapper.h"
#include "ui/image/pentagon_image.h"
#include "ui/image/uv_scale_image.h"

namespace {
using namespace platform;
using test::IsNear, testing::ElementsAre;

// Their sprite is the right half of its texture.
struct Shapes : PanelIn<test::GameTest> {
  template <class T> T& Add(Vector2 size) {
    SceneObject& object = *SceneObject::Create("shape", panel);
    UiRect::Of(object).SetSize(size);
    T& graphic = *object.Add<T>();
    if constexpr (std::derived_from<T, Image>) graphic.SetSprite(sprite);
    graphic.SetColor({1, 0, 0});
    return graphic;
  }

  const Ref<Sprite> sprite = Sprite::Create(Texture::Create(8, 4), {.rect = {4, 0, 4, 4}});
};

TEST_F(Shapes, ARadarChartShowsItsValues) {
  PentagonImage& chart = Add<PentagonImage>({200, 200});
  EXPECT_THAT(chart.GetVertexPostions(),
              ElementsAre(IsNear(Vector2{0, 100}), IsNear(Vector2{95.1057f, 30.9017f}), testing::_,
                          IsNear(Vector2{-58.7785f, -80.9017f}), testing::_));
  chart.SetValues(0.5f, 0, 1, 0, 1);
  const Geometry shape = chart.GetShape();
  ASSERT_EQ(shape.triangles.size(), 5);
  EXPECT_THAT(shape.vertices.at(shape.triangles[0][1]).position, IsNear(Vector3{0, 50, 0}));
  EXPECT_THAT(shape.vertices.at(shape.triangles[0][2]).position, IsNear(Vector3()));
  EXPECT_THAT(shape.vertices.at(shape.triangles[4][2]).position, IsNear(Vector3{0, 50, 0}));
  EXPECT_THAT(shape.vertices.at(shape.triangles[0][0]).texturePoint, IsNear(Vector2{0.75f, 0.5f}));
  EXPECT_THAT(shape.vertices.at(shape.triangles[0][1]).texturePoint, IsNear(Vector2{0.75f, 1}));
  EXPECT_EQ(shape.vertices[1].color, (Color{1, 0, 0}));

  EXPECT_THAT([&] { chart.SetValues(std::array{1.0f, 1.0f, 1.0f, 1.0f}); }, test::Raises("five values"));
  EXPECT_THAT(chart.GetVertexPostions()[0], IsNear(Vector2{0, 50}));
}

TEST_F(Shapes, AnImageIsCroppedWhereItWouldBeSqueezed) {
  struct Case {
    Vector2 before, after;
    UVScaleDirection direction;
    Vector2 low, high;  // of what it shows of the texture
  };
  using enum UVScaleDirection;
  constexpr Case Cases[] = {
      {{100, 40}, {50, 40}, Forward, {0.5f, 0}, {0.75f, 1}},
      {{100, 40}, {50, 30}, Backward, {0.75f, 0.25f}, {1, 1}},
      {{0, 40}, {50, 20}, Forward, {0.5f, 0}, {1, 1}},
      {{100, 0}, {50, 20}, Backward, {0.5f, 0}, {1, 1}},
  };
  for (const auto& [before, after, direction, low, high] : Cases) {
    UVScaleImage& image = Add<UVScaleImage>(before);
    image.SetDirection(direction);
    image.GetUiRect().SetSize(after);
    const std::vector<Vertex> vertices = image.GetShape().vertices;
    EXPECT_THAT(vertices.at(0).texturePoint, IsNear(low)) << before.x;
    EXPECT_THAT(vertices.at(2).texturePoint, IsNear(high)) << before.x;
    EXPECT_THAT(vertices.at(2).position, IsNear(Vector3{after.x / 2, after.y / 2, 0}));
  }
}

TEST_F(Shapes, AnAreaLiesBetweenItsCorners) {
  IrregularArea& area = Add<IrregularArea>({10, 10});
  const auto addChild = [&](const char* name, Vector3 place) {
    SceneObject::Create(name, area.GetOwner())->GetTransform().SetLocalPosition(place);
  };
  addChild("vertex 1", {0, 0, 0});
  addChild("other", {5, 5, 5});
  addChild("vertex 2", {0, 9, 0});
  EXPECT_TRUE(area.GetShape().triangles.empty());
  addChild("vertex", {9, 9, 1});
  addChild("vertex", {9, 0, 0});
  const Geometry shape = area.GetShape();
  EXPECT_EQ(shape.vertices.at(2).position, Vector3(9, 9, 1));
  EXPECT_THAT(shape.triangles, ElementsAre(ElementsAre(0, 1, 2), ElementsAre(0, 2, 3)));
}

TEST_F(Shapes, AnImageThatIsNotDrawnIsTouchedAllTheSame) {
  NotRenderingImageWrapper& image = Add<NotRenderingImageWrapper>({100, 100});
  Step();
  EXPECT_EQ(image.GetRebuilds(), Graphic::Rebuilds());
  EXPECT_TRUE(image.GetShape().vertices.empty());
  EXPECT_EQ(CanvasRaycaster::FindGraphic(PixelOf(image.GetOwner(), {0.9f, 0.1f})), Ref<Graphic>(image));
}
}  // namespace
