#include "engine/core/constants/physics_layer_define.h"
#include "engine/start/bare_driver.h"
#include "platform/physics/box_collider.h"
#include "platform/physics/physics.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene_object.h"
#include "support/comparison.h"
#include "support/world.h"
#include "view/camera/camera_manager.h"
#include "view/camera/camera_target_proxy.h"

namespace {
using namespace platform;

constexpr double FrameSeconds = 1 / 30.0;
constexpr float CameraDistance = 10, WallSight = 50;  // metres

// Somebody walks to and fro between camera walls.
struct Walk {
  Walk() {
    engine::BareDriver::Create();
    for (int i = 0; i < 20; ++i) {
      const Ref<SceneObject> wall = SceneObject::Create("wall");
      wall->SetLayer(PhysicsLayerDefine::Instance().LAYER_CAMERA_WALL);
      wall->Add<BoxCollider>()->SetSize({4, 4, 0.5f});
      wall->GetTransform().SetPosition(
          {static_cast<float>(i % 5) * 5 - 10, 0, static_cast<float>(i / 5) * 30 - 45});
    }
  }

  void Go() {
    if (++steps % 100 == 0) step = -step;
    walker.Move(step);
  }

  const bench::World world;
  Transform& walker = SceneObject::Create("walker")->GetTransform();
  int steps = 0;
  Vector3 step{0, 0, 0.1f};
};

// Lets components take their turns without the frame around them.
struct Stepper : Component {
  static void Frame(Component& component) { (component.*&Stepper::OnFrame)(); }
  static void LateFrame(Component& component) { (component.*&Stepper::OnLateFrame)(); }
};

void StepCamera(benchmark::State& state) {
  Walk walk;
  const Ref<SceneObject> object = SceneObject::Create("MainCamera(Clone)");
  object->Add<Camera>();
  const Ref<VornMainCamera> camera = object->Add<VornMainCamera>();
  CameraManager& manager = CameraManager::GetInstance();
  manager.mainCamera = camera;
  CameraTargetProxy& proxy = CameraTargetProxy::instance();
  proxy.SetTargetTransform(walk.walker);
  manager.ChangeToRotationPKTargetMotion(proxy.GetTransform(),
                                         {.localEulerAngle = {30, 40, 0}, .distance = CameraDistance});
  Frame::Step(FrameSeconds);
  for (auto _ : state) {
    walk.Go();
    Stepper::Frame(proxy);
    Stepper::LateFrame(*camera);
  }
}

void PlaceBoth(benchmark::State& state) {
  Walk walk;
  Transform& proxy = SceneObject::Create("proxy")->GetTransform();
  Transform& camera = SceneObject::Create("camera")->GetTransform();
  const Vector3 way = Quaternion::FromEuler({30, 40, 0}) * -Vector3::Forward;
  const LayerMask walls = Layers::Bit(PhysicsLayerDefine::Instance().LAYER_CAMERA_WALL);
  Frame::Step(FrameSeconds);
  for (auto _ : state) {
    walk.Go();
    proxy.SetPosition(walk.walker.GetPosition());
    camera.SetPosition(proxy.GetPosition() + way * CameraDistance);
    camera.LookAt(proxy.GetPosition());
    benchmark::DoNotOptimize(Physics::CastRay({proxy.GetPosition(), way}, WallSight, walls));
  }
}

const bench::Row CameraFrame({.name = "camera_frame",
                              .measured = StepCamera,
                              .atMost = 1.5,
                              .baseline = PlaceBoth,
                              .baselineText = "bare calls that place both, and the ray to the wall"});
}  // namespace
