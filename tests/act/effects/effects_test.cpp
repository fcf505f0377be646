/*
 * Sets up the scene that the effect tests share: a main camera, the template that the records
 * name, and characters to place effects on. MakeRecord merely names the template, so the
 * constructor has to register it first.
 */
#include "act/effects/effects_test.h"

#include "platform/render/camera.h"

namespace act {
using namespace platform;

EffectsTest::EffectsTest() {
  const Ref<SceneObject> eye = SceneObject::Create("eye");
  eye->GetTransform().SetPosition({0, 0, -100});
  eye->Add<Camera>()->isMain = true;
  loader.templates["spark"] = SceneObject::CreateTemplate("spark");
  Step();
}

ACTDataVisualFX& EffectsTest::MakeRecord(int32_t id, ACTVFXLocationType location) {
  // Fields that are not set here keep what the record already holds.
  ACTDataVisualFX& record = *Driver().SystemData.VisualFXList.LoadOrCreate(id);
  record.Perfabs_H_Name = "spark";
  record.LocationType = location;
  return record;
}

Ref<ACTActor> EffectsTest::MakeActor(std::string_view name, Vector3 position) {
  const Ref<SceneObject> model = SceneObject::Create(name);
  model->GetTransform().SetPosition(position);
  return ACTSystemDriver::actorManager().CreateActor(*model, 0);
}

Ref<ACTActor> EffectsTest::MakeHero() {
  const Ref<SceneObject> model = SceneObject::Create("hero");
  model->GetTransform().SetLocalPlacement({{10, 0, 5}, Quaternion::FromEuler({0, 90, 0}), {2, 2, 2}});
  const Ref<SceneObject> hand = SceneObject::Create("hand", model);
  // (0, 1, 1) doubled and turned by 90 degrees is (2, 2, 0), which added to (10, 0, 5) gives (12,
  // 2, 5).
  hand->GetTransform().SetLocalPlacement({{0, 1, 1}, Quaternion::FromEuler({0, 90, 0}), {1, 1, 1}});
  return ACTSystemDriver::actorManager().CreateActor(*model, 0);
}
}  // namespace act
