// Everything in the sample world that stands, walks and lies about, before the main camera.

#include "demo/chapters.h"
#include "demo/phone.h"
#include "loader/screens/progress_bar.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/render/camera.h"
#include "resource/pool/object_pool.h"

namespace demo {
namespace {
using namespace platform;

ObjectPool& Pool() { return ObjectPool::Instance(); }

Ref<SceneObject> Load(Tour& tour, const std::string& path) {
  Ref<SceneObject> loaded;
  bool hasCome = false;
  Pool().GetGameObject(path, ObjectPool::GameObjectAction::Unowned([&](Ref<SceneObject> object) {
                         loaded = object;
                         hasCome = true;
                       }));
  tour.StepUntil(path, [&] { return hasCome; });
  Tour::Expect(path, bool(loaded));
  return loaded;
}
}  // namespace

void PlayGallery(Tour& tour) {
  tour.ShowOnly({});
  Phone phone(tour);
  phone.Start();
  phone.Boot();
  ProgressBar::Instance()->Close();
  phone.WatchUntil("the end of the loading screen", [] { return Phone::BarTip().empty(); });
  const Ref<SceneObject> camera = Load(tour, "Camera/MainCamera.prefab");
  const Ref<SceneObject> wolf = Load(tour, "Characters/Monster/GreyWolf.prefab");
  const Ref<SceneObject> wolf2 = Load(tour, "Characters/Monster/GreyWolf.prefab");
  wolf->GetTransform().SetEulerAngles({0, 60, 0});
  wolf2->GetTransform().SetPosition({1.5f, 0, 0.5f});
  wolf2->GetTransform().SetEulerAngles({0, 130, 0});
  camera->GetTransform().SetPosition({0, 2, -4});
  camera->GetTransform().LookAt({0.5f, 0.4f, 0});
  wolf->Get<Animator>()->SetFloat("Speed", 2);
  tour.Step(10);
  tour.TakePicture("wolf");
  tour.Step(10);
  tour.Tell("{}", wolf->Get<Animator>()->GetStateName(0));
  tour.TakePicture("wolf2");
}
}  // namespace demo
