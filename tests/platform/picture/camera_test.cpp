/*
 * Checks cameras in two ways: by sums, turning points into pixels and back, and by pictures,
 * comparing the colours that come out with the expected mix. The fixture's `eye` draws what a test
 * takes as its picture, while further cameras are copies of it that draw into a texture of one
 * pixel. Such a texture is read directly or put on a plate in front of the eye.
 */
#include <cmath>

#include "platform/picture/painting_test.h"
#include "platform/render/render_texture.h"
#include "support/allocations.h"

namespace platform {
namespace {
using test::Green, test::IsNear, test::Raises, test::Red;
using testing::Each;

struct Cameras : test::PaintingTest {
  // A camera that sees what `eye` sees, and draws it into a texture of a pixel.
  Ref<Camera> AddCameraWithTarget() const {
    // Copies the whole object, so the new camera stands in the same place with the same settings
    // and differs only in its target.
    const Ref<Camera> camera = SceneObject::Copy(eye->GetOwner())->Get<Camera>();
    camera->target = RenderTexture::Create(1, 1);
    return camera;
  }
  static void Show(Ref<Texture> texture, float distance) {
    Put(Everywhere, distance, Color::White)->GetSharedMaterial()->SetTexture("_MainTex", texture);
  }
};

TEST_F(Cameras, TellWhereOneSeesAPoint) {
  struct Case {
    const char* name;
    void (*prepare)(Camera& camera);
    // In pixels for x and y; z is the distance along the view.
    Vector3 pixel;
  };
  constexpr Vector3 Point{1, 1, 2};  // as the camera sees it
  // With an angle of 90 degrees the point is 1 / 2 = 0.5 of the half height up: 360 + 0.5 * 360 =
  // 540. Across, the aspect of 16:9 makes it 0.28125: 640 + 0.28125 * 640 = 820. The viewport of
  // the right half is cut at the screen's edge to 640 pixels, so its aspect is 640 / 720 and x
  // becomes 960 + 0.5625 * 320 = 1140.
  const Case cases[] = {
      {"perspective", [](Camera&) {}, {820, 540, 2}},
      {"orthographic", [](Camera& camera) { camera.isOrthographic = true; }, {712, 432, 2}},
      {"an aspect of its own", [](Camera& camera) { camera.aspect = 1; }, {960, 540, 2}},
      {"the right half",
       [](Camera& camera) {
         camera.viewport = {0.5f, 0, 1, 1};
       },
       {1140, 540, 2}},
      {"a target", [](Camera& camera) { camera.target = RenderTexture::Create(100, 200); }, {100, 150, 2}},
      {"a projection of its own",
       [](Camera& camera) {
         camera.projection = camera.GetProjection();
         camera.projection->columns[2].x = 0.5f;  // looks past the middle
         // Must have no effect, since the camera's own projection takes precedence. The shift of
         // 0.5 makes x 0.78125 of the half width: 640 + 500 = 1140.
         camera.fieldOfView = 10;
       },
       {1140, 540, 2}},
  };
  Display::Instance().SetResolution(1280, 720, true, 0);
  for (const auto& [name, prepare, pixel] : cases) {
    SCOPED_TRACE(name);
    const Ref<Camera> original = SceneObject::Create(name)->Add<Camera>();
    original->fieldOfView = 90;
    original->GetTransform().SetPosition({30, 4, -50});
    original->GetTransform().SetEulerAngles({20, 130, 10});
    prepare(*original);
    // The copy is tested instead of the original, so a setting lost in copying shows as a wrong
    // pixel.
    const Ref<Camera> camera = SceneObject::Copy(original->GetOwner())->Get<Camera>();

    const Vector3 point = camera->GetTransform().PointToWorld(Point);
    EXPECT_THAT(camera->WorldToScreen(point), IsNear(pixel, 0.01f));
    EXPECT_THAT(camera->ScreenToWorld(pixel), IsNear(point));
    const auto [origin, direction] = camera->ScreenToRay({pixel.x, pixel.y});
    // The ray need not start at the camera itself, so the direction is compared from its own
    // origin.
    EXPECT_THAT(Unit(point - origin), IsNear(direction));
    // A point behind the camera keeps a negative distance, by which callers can tell it from one
    // in front.
    EXPECT_NEAR(camera->WorldToScreen(camera->GetTransform().PointToWorld({1, 1, -3})).z, -3, 1e-4);
    EXPECT_EQ(test::CountAllocations([&] { camera->ScreenToWorld(camera->WorldToScreen(point)); }), 0);
  }
}

TEST_F(Cameras, WithoutAnythingToSeeShowNothing) {
  const std::pair<const char*, void (*)(Camera&)> cases[] = {
      {"no angle", [](Camera& camera) { camera.fieldOfView = 0; }},
      {"no room between the planes", [](Camera& camera) { camera.farPlane = camera.nearPlane; }},
      {"no width", [](Camera& camera) { camera.viewport.width = 0; }},
      {"outside", [](Camera& camera) { camera.viewport.x = 1; }},
      {"no aspect", [](Camera& camera) { camera.aspect = 0; }},
      {"no height", [](Camera& camera) { camera.isOrthographic = true, camera.orthographicSize = 0; }},
  };
  Put(Everywhere, 2, Red);
  // With the eye off, the red plate could reach the picture only through the camera of the case.
  eye->SetEnabled(false);
  for (const auto& [name, prepare] : cases) {
    const Ref<Camera> camera = SceneObject::Create(name)->Add<Camera>();
    prepare(*camera);
    // A single NaN or infinite part makes the length not finite, so one check covers all three.
    EXPECT_TRUE(std::isfinite(Length(camera->WorldToScreen({1, 2, 3})))) << name;
    EXPECT_TRUE(std::isfinite(Length(camera->ScreenToRay({1, 2}).direction))) << name;
    EXPECT_THAT(TakePicture(), Each(Color::Black)) << name;
    // Otherwise this camera would still be there when the next case takes its picture.
    DestroyNow(camera);
  }
  EXPECT_TRUE(Paint(Pass::OfScreen(), 0, 0).all.empty());
}

TEST_F(Cameras, TheMainOneRuns) {
  EXPECT_FALSE(Camera::Main());
  eye->isMain = true;
  EXPECT_EQ(Camera::Main(), eye);
  eye->SetEnabled(false);
  // A disabled camera is not the main one even while it keeps its mark.
  EXPECT_FALSE(Camera::Main());
  eye->SetEnabled(true);
  Destroy(eye->GetOwner());
  EXPECT_FALSE(Camera::Main());
}

TEST_F(Cameras, DrawIntoTexturesWhatOtherThingsShow) {
  Put(Everywhere, 2, {4, 0, 0});
  const Ref<Camera> camera = AddCameraWithTarget();
  // Takes the eye away from the first plate; the copied camera stays behind and still sees it.
  eye->GetTransform().SetPosition({100, 0, 0});
  Put({98, -2, 4, 4}, 2, {0.5f, 1, 1})->GetSharedMaterial()->SetTexture("_MainTex", camera->target);
  // The red of 4 passes through the texture uncut and is tinted by 0.5, giving 2.
  EXPECT_THAT(TakePicture(), Each(Color{2, 0, 0}));
}

TEST_F(Cameras, LeaveNothingOfAClearBackgroundAtTheEdgesOfThings) {
  eye->target = RenderTexture::Create(1, 1);
  eye->background = {1, 1, 1, 0};
  Put({-2, -2, 4, 2}, 2, Red);
  eye->RenderOnce();
  // The plate covers the lower half of the single pixel. Averaging the colours plainly would give
  // (1, 0.5, 0.5); the background has no alpha, so its white must add nothing and only the alpha
  // is halved.
  EXPECT_THAT(eye->target->GetPixels().all, Each(Color{1, 0, 0, 0.5f}));
}

TEST_F(Cameras, SeeInTheirOwnTargetsWhatWasThereBefore) {
  const Ref<Camera> camera = AddCameraWithTarget();
  camera->background = Green;
  // The plate also stands in front of the camera that draws into this texture, so it reads and
  // writes the same one.
  Show(camera->target, 2);
  EXPECT_THAT(TakePicture(), Each(Green));
  // The second picture starts from the first one's result and must not drift from it.
  EXPECT_THAT(TakePicture(), Each(Green));
}

TEST_F(Cameras, RenderOnceWhileTheyAreDisabled) {
  const Ref<Camera> camera = AddCameraWithTarget();
  camera->SetEnabled(false);
  const Ref<MeshRenderer> thing = Put(Everywhere, 3, Red);
  camera->RenderOnce();
  // The thing is gone before the picture is taken, so red can come only from the draw just made.
  DestroyNow(thing);
  Show(camera->target, 2);
  EXPECT_THAT(TakePicture(), Each(Red));
}

TEST_F(Cameras, LeaveTheirLastPictureWhenTheyStop) {
  const Ref<Camera> camera = AddCameraWithTarget();
  const Ref<MeshRenderer> thing = Put(Everywhere, 3, Red);
  // No picture has been asked for up to here, so what the camera saw has to be in its target by
  // the time the thing is destroyed.
  camera->SetEnabled(false);
  DestroyNow(thing);
  EXPECT_THAT(camera->target->GetPixels().all, Each(Red));
}

TEST_F(Cameras, DrawOverWhatTheyDoNotClear) {
  const Ref<Camera> camera = AddCameraWithTarget();
  camera->background = Red;
  camera->RenderOnce();
  camera->clear = CameraClear::Nothing;
  Put(Everywhere, 2, {0, 1, 0, 0.5f});
  camera->RenderOnce();
  // Half green over the red left by the first draw; had the target been cleared, no such mix would
  // come out.
  EXPECT_THAT(camera->target->GetPixels().all, Each(Color{0.5f, 0.5f, 0}));

  camera->clear = CameraClear::Color;
  camera->viewport = {0.9f, 0, 1, 1};  // too narrow for a pixel
  // Clearing keeps to the viewport: one that holds no pixel must not wash the target with red.
  camera->RenderOnce();
  EXPECT_THAT(camera->target->GetPixels().all, Each(Color{0.5f, 0.5f, 0}));
}

TEST_F(Cameras, SeeTheSkyBehindAllThingsIfTheyClearToIt) {
  const Ref<Camera> camera = AddCameraWithTarget();
  camera->isOrthographic = false;
  camera->background = Color::Black;
  const auto draw = [&] {
    camera->RenderOnce();
    return camera->target->GetPixels().all.front();
  };
  const Ref<Material> sky = Material::Create(Shader::Create("plain", {}));
  sky->SetColor("_Color", Red);
  SceneLook::Instance().sky = sky;
  // The sky has to fill the view in whichever direction the camera turns.
  for (const float yaw : {0, 70, 200}) {
    camera->GetTransform().SetEulerAngles({-40, yaw, 0});
    EXPECT_EQ(draw(), Red) << yaw;
  }
  camera->GetTransform().SetEulerAngles({});
  // At a distance of 900 and 1800 wide it fills a view of up to 90 degrees. Half green over red
  // shows that the sky lies behind even so distant a thing.
  const Ref<MeshRenderer> glass = Put(Rect{-900, -900, 1800, 1800}, 900, {0, 1, 0, 0.5f});
  EXPECT_EQ(draw(), (Color{0.5f, 0.5f, 0}));
  glass->SetEnabled(false);

  camera->clear = CameraClear::Color;
  EXPECT_EQ(draw(), Color::Black);
  camera->clear = CameraClear::Sky;
  DestroyNow(sky);
  // Without its material the sky falls back to the background colour.
  EXPECT_EQ(draw(), Color::Black);
}

TEST_F(Cameras, TemporaryTexturesAreTakenAsNewAndCounted) {
  const Ref<RenderTexture> first = RenderTexture::TakeTemporary(8, 4, 16);
  const Ref<RenderTexture> other = RenderTexture::TakeTemporary(8, 4);
  EXPECT_EQ(RenderTexture::CountTemporaries(), 2);

  first->name = "blur";
  eye->target = first;
  // Leaves a drawn picture in the texture, so that being handed out as new later means something.
  eye->RenderOnce();
  RenderTexture::GiveBack(first);
  EXPECT_EQ(RenderTexture::CountTemporaries(), 1);
  // The texture is no longer out, so giving it back a second time is an error and not a second
  // entry in the store.
  EXPECT_THAT([&] { RenderTexture::GiveBack(first); }, Raises("that is out"));

  // The height differs, so the returned texture does not fit; the next request matches all three
  // numbers and gets it.
  EXPECT_NE(RenderTexture::TakeTemporary(8, 8, 16), first);
  EXPECT_EQ(RenderTexture::TakeTemporary(8, 4, 16), first);
  EXPECT_EQ(first->name, "");
  EXPECT_THAT(first->GetPixels().all, Each(Color::Clear));
  DestroyNow(other);
  // Three were out: the 8 by 8 one, the first again and the other. Destroying one without giving
  // it back lowers the count as well.
  EXPECT_EQ(RenderTexture::CountTemporaries(), 2);
}
}  // namespace
}  // namespace platform
