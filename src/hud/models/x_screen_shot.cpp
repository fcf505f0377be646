#include "hud/models/x_screen_shot.h"

#include <vector>

#include "act/actor/act_actor.h"
#include "engine/core/world/vorn_world.h"
#include "graphics/post/post_effect_handler_base.h"
#include "ui/controls/plain_wrappers.h"
#include "view/camera/camera_manager.h"
#include "view/camera/screen_shot.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
// A camera without its post effects, until this ends.
class WithoutPostEffects {
 public:
  explicit WithoutPostEffects(Camera& camera) : camera(camera) {
    if (!handler) return;
    wereOn = handler->GetPostEffectEnabled(camera);
    handler->SetPostEffectEnabled(camera, false);
  }
  WithoutPostEffects(const WithoutPostEffects&) = delete;
  WithoutPostEffects& operator=(const WithoutPostEffects&) = delete;
  ~WithoutPostEffects() {
    if (handler) handler->SetPostEffectEnabled(camera, wereOn);
  }

 private:
  PostEffectHandlerBase* const handler = PostEffectHandlerBase::Find();
  Camera& camera;
  bool wereOn = false;
};

std::vector<Ref<SceneObject>> FindShownCreatures() {
  std::vector<Ref<SceneObject>> models;
  for (const Ref<Entity>& entity : VornWorld::Entities().GetAll()) {
    const Ref<EntityCreature> creature = entity.As<EntityCreature>();
    if (creature && creature->CanDisplay() && creature->actor) models.push_back(creature->actor->GetOwner());
  }
  return models;
}
}  // namespace

void XScreenShot::OnCreated() {
  image = GetOwner().Add<RawImageWrapper>();
  Show(nullptr);
}

void XScreenShot::OnDestroyed() {
  if (image) Show(nullptr);
}

void XScreenShot::Play() {
  const Ref<Camera> camera = CameraManager::GetInstance().Camera();
  if (!camera) throw Error("there is no main camera");
  const WithoutPostEffects plain(*camera);
  if (const Ref<Texture> shot = ScreenShot::GetBackgroundBlurScreenShot(*camera, FindShownCreatures()))
    Show(shot);
}

void XScreenShot::Stop() { Show(nullptr); }

void XScreenShot::Show(Ref<Texture> texture) {
  image->SetTexture(texture);
  image->SetEnabled(bool(texture));  // without one it would be a white sheet
  shown = {};
  if (texture) shown.Add(texture);
}
