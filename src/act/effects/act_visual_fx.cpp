#include "act/effects/act_visual_fx.h"

#include "act/system/act_system_driver.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/render/camera.h"
#include "platform/render/particle_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"

using namespace platform;
using State = ACTVisualFXPlayState;

namespace {
// This check lets nearly everything pass. An effect that fails it as its object comes stays hidden until its
// end.
bool CheckInCamera(const Transform& transform) {
  const RuntimePlatform player = EnginePropUtils::Instance().Platform;
  if (player == RuntimePlatform::MacEditor || player == RuntimePlatform::WindowsEditor) return true;
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return false;
  const Vector3 seen = camera->WorldToViewport(transform.GetPosition());
  const auto [x, y, z, w] = camera->GetProjection() * WithW(seen, 1);
  return (x > -w || x < w) && (y > -w || y < w) && (z > 0 || z < w);
}
}  // namespace

void ACTVisualFx::SetLocalPosition(Vector3 position) {
  localPosition = position;
  if (Transform* transform = GetShown()) transform->SetLocalPosition(position);
}

void ACTVisualFx::SetLocalRotation(Quaternion rotation) {
  localRotation = rotation;
  if (Transform* transform = GetShown()) transform->SetLocalRotation(rotation);
}

void ACTVisualFx::SetForward(Vector3 direction) {
  forward = direction;
  if (Transform* transform = GetShown()) transform->SetForward(direction);
}

void ACTVisualFx::SetLocalScale(Vector3 scale) {
  localScale = scale;
  if (Transform* transform = GetShown()) transform->SetLocalScale(scale);
}

void ACTVisualFx::SetParent(Ref<Transform> transform) {
  parent = transform;
  hasParent = bool(transform);
}

void ACTVisualFx::Follow(Ref<Transform> transform) {
  followed = transform;
  hasLeader = bool(transform);
}

void ACTVisualFx::Update(float seconds) {
  if (state == State::PLAYING) {
    Advance(seconds);
  } else if (state == State::DISAPPEARING) {
    disappearDelay -= seconds;
    if (disappearDelay <= 0) Stop();
  } else if (state == State::READY) {
    if (appearDelay > 0) {
      appearDelay -= seconds;
    } else {
      Play();
    }
  }
}

// The pool is asked last: if it fails, the effect still runs, only without an object.
void ACTVisualFx::Play() {
  state = State::PLAYING;
  OnPlay();
  ACTSystemDriver::GetInstance()->ObjectPool->CreateGameObject(
      perfabName, ACTObjectPool::Taker::Of<&ACTVisualFx::SetVisualFXObject>(this));
}

// `OnUpdate` also runs in the frame in which the duration ends.
void ACTVisualFx::Advance(float seconds) {
  pastTime += seconds;
  if (duration >= 0 && pastTime > duration && !PlaysOn()) Stop();
  OnUpdate(seconds);
  const Transform* const leader = followed.Get();
  const bool isLeft = (hasLeader && !leader) || (hasParent && !parent);
  const bool isLeftForGood = isLeft && duration < 0;
  const bool hasLostObject = assetObject && !shown;  // somebody has destroyed it
  if (isLeftForGood || hasLostObject) return Stop();
  if (leader && shown) SetLocalPosition(leader->GetPosition());
}

void ACTVisualFx::Stop(bool force) {
  if (state == State::ENDED) return;
  if (!force && disappearDelay > 0) {
    state = State::DISAPPEARING;
    StopParticles();
    return;
  }
  state = State::ENDED;
  ReleaseGameObject();
  OnStop();
}

bool ACTVisualFx::IsOn(const SceneObject& object) const {
  const auto isIn = [&](const Ref<Transform>& place) { return place && place->GetOwner().IsWithin(object); };
  return isIn(parent) || isIn(followed) || isIn(skinSlot);
}

void ACTVisualFx::SetVisualFXObject(ACTObjectPool::AssetObject newObject) {
  if (!newObject) return;
  assetObject = std::move(newObject);
  if (state != State::PLAYING) return ReleaseGameObject();
  if (hasParent && !parent) return Stop();

  SceneObject& object = *assetObject->gameObject;
  Transform& transform = object.GetTransform();
  transform.SetLocalRotation(localRotation);
  if (parent) object.SetParent(parent->GetOwner(), Keep::Local);  // raises if the parent is being destroyed
  shown = transform;
  if (forward != Vector3::Forward) transform.SetForward(forward);
  if (localScale != Vector3::One) transform.SetLocalScale(localScale);
  transform.SetLocalPosition(localPosition);
  if (const Ref<SkinnedMeshRenderer> skin = FindSkin()) SetParticleSource(skin);
  if (CheckInCamera(transform)) object.SetActive(true);
  if (sortOrder != -1) {
    for (const Ref<Renderer>& renderer : object.GetAllInChildren<Renderer>())
      renderer->sortingOrder = sortOrder;
  }
  OnSetVisualFXObject();
}

// The object forgets the skin, whose character may end earlier.
void ACTVisualFx::ReleaseGameObject() {
  if (!assetObject) return;
  if (shown && FindSkin()) SetParticleSource(nullptr);
  shown = nullptr;
  ACTSystemDriver::GetInstance()->ObjectPool->ReleaseGameObject(std::exchange(assetObject, nullptr));
}

void ACTVisualFx::StopParticles() const {
  if (!shown) return;
  for (const Ref<ParticleRenderer>& particles : shown->GetOwner().GetAllInChildren<ParticleRenderer>())
    particles->Stop();
}

Ref<SkinnedMeshRenderer> ACTVisualFx::FindSkin() const {
  return skinSlot ? skinSlot->GetOwner().Get<SkinnedMeshRenderer>() : nullptr;
}

// Looks at inactive objects, too, since this runs before the object is shown.
void ACTVisualFx::SetParticleSource(Ref<SkinnedMeshRenderer> skin) const {
  for (const Ref<ParticleRenderer>& particles : shown->GetOwner().GetAllInChildren<ParticleRenderer>(true)) {
    if (particles->shape == EmissionShape::SkinnedMesh) particles->source = skin;
  }
}
