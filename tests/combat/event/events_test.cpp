#include "combat/event/events_test.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>

#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_runtime_loader.h"
#include "platform/render/camera.h"
#include "platform/render/trail_renderer.h"

namespace combat {
using namespace platform;

namespace {
// The models breathe, so the last digits vary.
float Tenths(float value) { return std::round(value * 10) / 10 + 0.0f; }

std::string NameOf(std::string_view path) {
  path.remove_prefix(path.rfind('/') + 1);
  return std::string(path.substr(0, path.find('.')));
}
}  // namespace

// Effects show an empty object, which comes at once.
class EventsTest::Effects final : public ACTRuntimeLoader {
 public:
  void GetGameObject(std::string_view path, const ACT_VOID_OBJ<SceneObject>& callback) override {
    if (!path.starts_with("Fx/")) return ACTRuntimeLoader::GetGameObject(path, callback);
    callback(made.emplace_back(SceneObject::Create(NameOf(path))));
  }

  std::vector<Ref<SceneObject>> made;
};

EventsTest::EventsTest() {
  const Ref<SceneObject> eye = SceneObject::Create("eye");
  eye->GetTransform().SetPosition({0, 0, -100});
  eye->Add<Camera>()->isMain = true;

  Dress(guard, Guard);
  Dress(wolf, Wolf);
  guard->actor->equipController->AddEquip(103, 0, 0);
  Finish();
  guard->actor->SetPosition({1, 2, 0});
  wolf->actor->SetPosition({1, 2, 5});
  for (const Ref<ACTActor>& actor : {guard->actor, wolf->actor}) actor->actorController->isStatic = true;

  auto loader = std::make_unique<Effects>();
  effects = loader.get();
  ACTSystemDriver::GetInstance()->ObjectPool->SetAssetLoader(std::move(loader));
  ACTSystemDriver::GetInstance()->soundVolume = 1;
  Calm();
}

std::string EventsTest::Watch() {
  std::vector<std::string> news;
  for (int frame = 0; frame < 10; ++frame) {
    std::set<std::string> facts;
    LookAt("guard", guard, facts);
    LookAt("wolf", wolf, facts);
    std::ranges::set_difference(facts, known, std::back_inserter(news));
    known = std::move(facts);
    for (const Ref<SceneObject>& effect : std::exchange(effects->made, {})) {
      const Vector3 place = effect->GetTransform().GetPosition();
      news.push_back(fmt::format("{} at {} {} {}", effect->GetName(), Tenths(place.x), Tenths(place.y),
                                 Tenths(place.z)));
    }
    for (const std::string& sound : sounds.Take()) news.push_back(NameOf(sound));
    Step(0.05);
  }
  return fmt::format("{}", fmt::join(news, ", "));
}

void EventsTest::LookAt(std::string_view name, const Ref<EntityCreature>& creature,
                        std::set<std::string>& facts) {
  if (!creature || !creature->actor) return;
  const auto note = [&](std::string_view what) { facts.insert(fmt::format("{} {}", name, what)); };
  const SceneObject& model = creature->actor->GetOwner();
  const Animator& animator = *creature->actor->animationController->GetAnimator();
  const std::string_view state = animator.GetStateName(0);
  if (state != "idle" && state != "ready") note(fmt::format("acts {}", state));
  if (animator.speed == 0) note("pauses");
  if (animator.appliesRootMotion) note("goes as animated");
  for (const Ref<TrailRenderer>& trail : model.GetAllInChildren<TrailRenderer>()) {
    if (trail->emits) note("leaves a trail");
  }
  for (const Ref<SkinnedMeshRenderer>& skin : model.GetAllInChildren<SkinnedMeshRenderer>()) {
    const auto material = skin->GetSharedMaterial();
    if (!skin->IsEnabled()) note("hides " + skin->GetOwner().GetName());
    if (material && material->name == "Glow") note("glows");
  }
}

void EventsTest::Calm() {
  handler = {};
  ACTVisualFXManager::GetInstance().ReleaseACTVisualFx();
  ACTSystemDriver::GetInstance()->ObjectPool->ClearPool();
  for (const Ref<ACTActor>& actor : {guard->actor, wolf->actor}) {
    actor->animationController->Reset();
    actor->materialAnimationController->Reset();
    actor->weaponController->Reset();
    actor->equipController->SkinVisible(true);
  }
  Finish();
  Watch();
}

ACTDataSkill& EventsTest::Skill() { return *ACTRunTimeData::GetSkillData(SkillId); }
}  // namespace combat
