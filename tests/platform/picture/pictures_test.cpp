/*
 * Checks that a scene costs no drawing work while pictures are not wanted, and that the same scene
 * appears as soon as they are. The one test sets up a green square, a second camera with a texture
 * as its target, a red sprite and a blue label, steps and renders with pictures off, then turns
 * them on and reads both the texture and the screen.
 */
#include "platform/files/files.h"
#include "platform/picture/painting_test.h"
#include "platform/picture/typeface.h"
#include "platform/render/render_texture.h"
#include "platform/text/label.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "support/allocations.h"

namespace platform {
namespace {
using test::Blue, test::Green, test::Red;
using testing::AllOf, testing::Contains, testing::Each, testing::Field, testing::Gt;

using World = test::PaintingTest;

TEST_F(World, PaysNothingUntilSomebodyWantsPictures) {
  Pictures::Instance().areWanted = false;
  Put(Everywhere, 2, Green);
  const Ref<Camera> camera = SceneObject::Copy(eye->GetOwner())->Get<Camera>();
  camera->target = RenderTexture::Create(1, 1);

  const Ref<SceneObject> canvas = SceneObject::Create("canvas");
  canvas->Add<Canvas>();
  const Ref<Image> image = SceneObject::Create("image", canvas)->Add<Image>();
  image->SetSprite(Sprite::OfWhole(Texture::FromImage(Pixels(2, 4, Red).ToPng())));
  image->SetNativeSize();
  const Ref<Label> label = SceneObject::Create("label", canvas)->Add<Label>();
  label->SetText("中");
  label->GetUiRect().SetSize({4, 4});
  label->SetFontSize(4);
  label->SetColor(Blue);

  // The first two frames may still allocate; only the three after them are counted.
  Step(FrameSeconds, 2);
  EXPECT_EQ(test::CountAllocations([] { Step(FrameSeconds, 3); }), 0);
  camera->SetEnabled(false);
  camera->RenderOnce();
  EXPECT_EQ(Pictures::Instance().GetWork(), PictureWork());

  // Nothing is set up again, so all that was made while pictures were off must be drawable now.
  Pictures::Instance().areWanted = true;
  camera->RenderOnce();
  EXPECT_THAT(camera->target->GetPixels().all, Each(Green));
  const auto isInked = Field(&Color::b, Gt(0.2f));
  EXPECT_THAT(TakePicture(), AllOf(Contains(Green), Contains(Red), Contains(isInked)));
  if (!Files::Exists(Typeface::SystemFile)) TakeLog();  // bars do as well
}
}  // namespace
}  // namespace platform
