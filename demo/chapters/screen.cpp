// The screen. A new phone measures how fast it is, once. Then a lamp glows, and the picture flashes, blurs
// while the game loads, fades to black and goes dark around one character: at the best quality and at the
// lowest. His shadow follows him, warnings grow on the ground, and he is shown in a preview and on a
// photograph.

#include "act/actor/act_actor.h"
#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/hero.h"
#include "demo/phone.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "engine/core/constants/path_utils.h"
#include "engine/core/constants/physics_layer_define.h"
#include "graphics/effects/ground_marks.h"
#include "graphics/post/post_effect_handler_base.h"
#include "graphics/quality/graphics_quality.h"
#include "graphics/quality/shadow_manager.h"
#include "platform/core/clock.h"
#include "platform/core/display.h"
#include "view/camera/camera_manager.h"
#include "view/camera/screen_shot.h"
#include "world/player/player_setting_manager.h"

namespace demo {
namespace {
using namespace platform;

constexpr Vector3 Lamplight{1, 0, -8};
constexpr int PhoneFrames = 25;  // in a second

PostEffectHandlerBase& PostEffects() { return *PostEffectHandlerBase::Instance(); }

// Starts the phone, and tells how long it measured itself.
void Measure(Tour& tour, Phone& phone, std::string_view time) {
  phone.StartPastTheBar([] { Display::Instance().refreshRate = PhoneFrames; });
  constexpr const char* Levels[] = {"High", "Medium", "Low", "Lowest"};
  tour.Tell("{} {:.1f} s after its start. Its level is \"{}\".", time, Clock::RealTime(),
            Levels[static_cast<size_t>(GraphicsQuality::AutoQualityLevel())]);
}

// What plays over the whole picture, and after how many frames one sees most of it.
constexpr struct {
  const char* name;
  const char* told;
  void (*begin)();
  int frames;
  int framesToTheEnd;
} Plays[] = {
    {"lamp", "Nothing plays.", [] {}, 1, 0},
    {"flash", "A script flashes the screen white.", [] { CallScript("ShowFlash"); }, 4, 20},
    {"blur", "A script lets the blur close, as when the game begins to load.",
     [] { CallScript("CloseBlur"); }, 12, 6},
    {"opening", "It opens, as when the game has loaded.", [] { CallScript("OpenBlur"); }, 10, 25},
    {"fade", "The camera fades to black.", [] { CameraManager::GetInstance().BlackCamera(1, 1); }, 15, 20},
    {"dark", "The world gets dark around the guard.",
     [] {
       Camera& camera = *CameraManager::GetInstance().Camera();
       PostEffects().SetScreenDarkLayers(camera, Layers::Bit(PhysicsLayerDefine::Instance().LAYER_ACTOR));
       PostEffects().PlayScreenDark(camera, 0, 0.9f, 1, {}, true);
     },
     22, 22},  // it ends after a second
};

void PlayAll(Tour& tour, std::string_view quality) {
  for (const auto& [name, told, begin, frames, framesToTheEnd] : Plays) {
    begin();
    tour.Step(frames);
    tour.Tell("{}", told);
    tour.TellCopies();
    tour.TakePicture(fmt::format("{}_{}", quality, name));
    tour.Step(framesToTheEnd);
  }
}

void GoToTheLowestQuality(Tour& tour) {
  tour.Tell("The same at the lowest quality, which has no bloom or blur, and a spot for a shadow:");
  PlayerSettingManager::GetInstance().SetGameQuality(2);
  PlayerSettingManager::GetInstance().SetRealTimeShadow(0);
}

void LetTheShadowFollow(const Hero& hero) {
  ShadowManager& shadow = ShadowManager::GetInstance();
  shadow.SetFollowingTarget(CameraSlotOf(hero.Model()));
  shadow.SetOrthographicSize(20);
  shadow.OpenShadow();
  shadow.IgnoreDefaultLayer(true);
}
void FollowTheShadow(Tour& tour, Hero& hero) {
  tour.Tell("The guard walks, and his shadow goes with him.");
  for (const auto& [name, goal] : {std::pair("shadow", Vector3{5, 0, -4}), {"shadow_2", {-4, 0, -7}}}) {
    RunTo(tour, hero.Model(), goal, 3);
    tour.TakePicture(name);
  }
}

constexpr int FramesOfWarning = 2 * PhoneFrames;

// A mark on the ground that begins to grow. The pitch lays it flat.
template <class Mark> Ref<Mark> Warn(Stage& stage, const std::string& path, Vector3 place, float pitch) {
  const Ref<SceneObject> shape = stage.Load({.path = path});
  shape->GetTransform().SetPosition(place);
  shape->GetTransform().SetEulerAngles({pitch, 0, 0});
  const Ref<Mark> mark = shape->Get<Mark>();
  mark->hasAnimation = true;
  mark->animCurv.after = CurveWrap::Hold;
  mark->duration = FramesOfWarning / PhoneFrames;
  mark->thickness = 0.05f;
  return mark;
}

void GrowWarnings(Tour& tour, Stage& stage) {
  const PathUtils& paths = PathUtils::Instance();
  const auto circle = Warn<CircleGradientViaScale>(stage, paths.EarlyWarningCirclePath, {-9, 0.1f, -4}, 270);
  const auto sector =
      Warn<SpotGradientViaRadius>(stage, paths.EarlyWarningSpotRadiusPath, {-4, 0.1f, -5.5f}, 0);
  const auto rectangle =
      Warn<EdgeGradientViaScaleX>(stage, paths.EarlyWarningStraightPath, {1, 0.1f, -6}, 270);
  circle->maxScale = 4;
  sector->maxRadius = 3;
  rectangle->maxScaleX = 2;
  tour.Tell("Three blows are announced: on a circle, a sector and a rectangle.");
  tour.Step(FramesOfWarning / 2);
  tour.TakePicture("warnings_half");
  tour.Step(FramesOfWarning);
  tour.TakePicture("warnings_full");
  for (const Ref<Component>& mark :
       {Ref<Component>(circle), Ref<Component>(sector), Ref<Component>(rectangle)})
    Destroy(mark->GetOwner());
}

// Its air keeps a picture of the ground from the moment in which the gate appears, so the camera comes first.
void ShowTheGate(Tour& tour, Stage& stage) {
  LookFrom(tour, {10, 25, 0}, 6);
  const Ref<SceneObject> gate =
      stage.Load({.path = "Fx/Gate/Gate.prefab", .place = {-1, 0.1f, -5.5f}, .yaw = 25});
  tour.Tell(
      "A magic gate appears before the guard. Its stones pulse, its runes turn, the light above it comes "
      "and goes, and its air bends the ground behind it.");
  for (const char* moment : {"gate", "gate_later"}) {
    tour.Step(PhoneFrames);
    tour.TakePicture(moment);
  }
  Destroy(gate);
  CameraManager::GetInstance().ResetCameraInfo();
}

// The preview shows the guard alone, on the right of the screen.
void PreviewTheGuard(Tour& tour, Hero& hero) {
  const Ref<SceneObject> eye = SceneObject::Create("Preview");
  const Ref<Camera> camera = eye->Add<Camera>();
  camera->viewport = {0.65f, 0.05f, 0.3f, 0.9f};
  camera->fieldOfView = 30;
  camera->layers = Layers::Bit(PhysicsLayerDefine::Instance().LAYER_ACTOR);
  camera->background = {0.16f, 0.2f, 0.28f};
  CallScript("PreviewRole", Ref(eye->GetTransform()), hero.Model().GetPosition());
  hero.Model().TurnTo({});
  tour.Step(2 * PhoneFrames);
  tour.Tell("A script shows him in a preview.");
  tour.TakePicture("preview");
  Destroy(eye);
}

void PhotographTheGuard(Tour& tour, Hero& hero) {
  CameraManager::GetInstance().ChangeToCloseUpMotion(CameraSlotOf(hero.Model()),
                                                     {.localEulerAngle = {5, 170, 0}, .distance = 4});
  tour.Step(2);
  const ScreenShot::Texture photograph = ScreenShot::GetBackgroundBlurScreenShot(
      *CameraManager::GetInstance().Camera(), hero.Model().GetOwner());
  Tour::Expect("a photograph", bool(photograph));
  tour.Tell("A photograph shows him sharp before a soft scene.");
  tour.ShowTexture("photograph", *photograph);
  DestroyNow(photograph);
}
}  // namespace

void PlayScreen(Tour& tour) {
  tour.ShowOnly({"fps avg", "screen res"});
  Phone phone(tour);
  phone.measuresDevice = true;
  tour.Tell("A phone that manages {} frames a second starts for the first time, and then again.",
            PhoneFrames);
  Measure(tour, phone, "It is ready");
  Tour::Expect("a slow phone", GraphicsQuality::AutoQualityLevel() == GraphicsQuality::Quality::Low);
  Measure(tour, phone, "This time it is ready");
  Tour::Expect("a phone that knows itself", !tour.HasLine("fps avg"));

  Stage stage(tour, Stage::Eye::OfGame);
  stage.LoadCamp();
  Hero hero(tour, Lamplight, 160);
  PlayerSettingManager::GetInstance().SetGameQuality(0);
  LetTheShadowFollow(hero);
  PlayAll(tour, "best");
  FollowTheShadow(tour, hero);
  GrowWarnings(tour, stage);
  ShowTheGate(tour, stage);
  GoToTheLowestQuality(tour);
  PlayAll(tour, "lowest");
  PreviewTheGuard(tour, hero);
  PhotographTheGuard(tour, hero);
}
}  // namespace demo
