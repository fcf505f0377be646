/*
 * Compares single pixels of pictures that a second camera draws of what a given camera sees. The
 * loader keeps that camera as a disabled child of the main one and redraws the same picture on
 * later requests, until the main camera is destroyed. ACTOneShotRTCamera is tested directly for
 * its choice of layers.
 */
#include "act/system/act_simple_rt_loader.h"
#include "platform/picture/painting_test.h"

namespace {
using namespace platform;

constexpr Color Red{1, 0, 0}, Blue{0, 0, 1};

struct CameraPicturesTest : test::PaintingTest {
  // At half the picture's height, three quarters to the right.
  static Color Middle(Ref<RenderTexture> picture) { return picture->GetPixels().At(768, 512); }
};

TEST_F(CameraPicturesTest, ShowTheMainCamerasViewOfNow) {
  ACTSimpleRTLoader loader;
  EXPECT_FALSE(loader.LoadRenderTexture());

  eye->isMain = true;
  eye->isOrthographic = false;
  eye->fieldOfView = 90;  // 2 m wide at the square
  // The square spans 0.4 to 0.6 m in x, 1 m away. Middle reads 768 / 1024 * 2 - 1 = 0.5 m there.
  // At 30 degrees the same pixel shows x = 0.13 m and misses it.
  Put({0.4f, -1, 0.2f, 2}, 1, Red);
  const Ref<RenderTexture> picture = loader.LoadRenderTexture();
  EXPECT_EQ(std::pair(picture->width, picture->height), std::pair(1024, 1024));
  EXPECT_EQ(Middle(picture), Red);

  const struct {
    float fieldOfView, nearPlane, farPlane;
    bool isSeen;
  } cases[] = {{30, 0.3f, 10, false}, {90, 0.3f, 0.9f, false}, {90, 1.1f, 10, false}, {90, 0.9f, 1.1f, true}};
  for (const auto& [fieldOfView, nearPlane, farPlane, isSeen] : cases) {
    eye->fieldOfView = fieldOfView;
    eye->nearPlane = nearPlane;
    eye->farPlane = farPlane;
    EXPECT_EQ(loader.LoadRenderTexture(), picture);
    EXPECT_EQ(Middle(picture) == Red, isSeen) << fieldOfView << " " << nearPlane << " " << farPlane;
  }
  EXPECT_EQ(eye->GetOwner().GetChildCount(), 1);
  EXPECT_FALSE(eye->GetOwner().GetChild(0)->Get<Camera>()->IsEnabled()) << "it draws in every frame";

  Destroy(Ref<SceneObject>(eye->GetOwner()));
  Step();
  EXPECT_FALSE(picture);
  EXPECT_FALSE(loader.LoadRenderTexture());
}

TEST_F(CameraPicturesTest, HaveTheLayersOfTheMaskOrElseOfTheOtherCamera) {
  eye->isOrthographic = false;
  eye->fieldOfView = 90;
  eye->layers = 1 << 3;
  Put({0.4f, -1, 0.2f, 2}, 1, Red)->GetOwner().SetLayer(3);
  // Blue stands before red, so red shows only if layer 5 is left out.
  Put({0.4f, -1, 0.2f, 2}, 0.8f, Blue)->GetOwner().SetLayer(5);
  EXPECT_EQ(Middle(ACTOneShotRTCamera::CreateOneShotRTCamera(*eye)->OneShot()), Red);
  EXPECT_EQ(Middle(ACTOneShotRTCamera::CreateOneShotRTCamera(*eye, 1 << 5)->OneShot()), Blue);
}
}  // namespace
