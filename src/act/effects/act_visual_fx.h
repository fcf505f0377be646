#pragma once

#include <cstdint>
#include <string>

#include "act/system/act_object_pool.h"
#include "platform/scene/transform.h"

class ACTActor;
namespace platform {
class SkinnedMeshRenderer;
}

enum class ACTVisualFXPlayState { READY, PLAYING, DISAPPEARING, ENDED };
enum class VisualFXPriority { L, H };

// One effect, from the request to its end. An effect waits, plays and fades, and may fly meanwhile. The
// object that one sees comes from a pool, perhaps late or never. So the effect keeps place, rotation and
// scale itself, and gives them to the object when that has come.
//
// `ACTVisualFXManager` makes, steps and owns all effects.
class ACTVisualFx : public platform::Object {
 public:
  using Transform = platform::Transform;
  using Vector3 = platform::Vector3;
  using Quaternion = platform::Quaternion;
  template <class T> using Ref = platform::Ref<T>;

  // To be set before the first `Update`. Times are in seconds of game time.
  uint32_t guid = 0;
  VisualFXPriority priority = VisualFXPriority::H;
  std::string perfabName;    // the template of the object
  float appearDelay = 0;     // until it plays
  float duration = 0;        // below 0 the effect plays until it is stopped
  float disappearDelay = 0;  // how long it fades after that
  int32_t sortOrder = -1;    // of all renderers of the object; -1 leaves them as they are

  // The place. Without a parent all is in the axes of the world.
  Vector3 GetLocalPosition() const { return localPosition; }
  Quaternion GetLocalRotation() const { return localRotation; }
  Vector3 GetForward() const { return forward; }
  void SetLocalPosition(Vector3 position);
  void SetLocalRotation(Quaternion rotation);
  void SetForward(Vector3 direction);  // in the axes of the world; for (0, 0, 1) the rotation counts
  void SetLocalScale(Vector3 scale);
  void SetParent(Ref<Transform> transform);
  // Takes over only the position. An effect without a duration ends with that transform.
  void Follow(Ref<Transform> transform);
  void SetSkinSlot(Ref<Transform> bone) { skinSlot = bone; }  // particles come out of the bone's skin

  // Once a frame.
  void Update(float seconds);
  // Lets the effect fade for `disappearDelay`. With `force` it ends at once.
  void Stop(bool force = false);
  ACTVisualFXPlayState GetState() const { return state; }
  // Whether the effect is on the object or something below it: hangs there, follows it, aims at it, or comes
  // out of its skin.
  virtual bool IsOn(const platform::SceneObject& object) const;

 protected:
  // What the kinds of effect add.
  virtual void OnSetVisualFXObject() {}  // the object has come, and stands at its place
  virtual void OnPlay() {}
  virtual void OnUpdate(float /*seconds*/) {}
  virtual void OnStop() {}
  virtual bool PlaysOn() const { return false; }  // true keeps the effect playing after its duration

  // The transform of the object. Null until the object has come, and once it is gone.
  Transform* GetShown() const { return shown.Get(); }

 private:
  void Play();
  void Advance(float seconds);
  void SetVisualFXObject(ACTObjectPool::AssetObject newObject);
  void ReleaseGameObject();
  void StopParticles() const;
  Ref<platform::SkinnedMeshRenderer> FindSkin() const;
  void SetParticleSource(Ref<platform::SkinnedMeshRenderer> skin) const;

  ACTVisualFXPlayState state = ACTVisualFXPlayState::READY;
  float pastTime = 0;  // since the effect began to play
  ACTObjectPool::AssetObject assetObject;
  Ref<Transform> shown;

  Vector3 localPosition;
  Quaternion localRotation;
  Vector3 forward = Vector3::Forward;
  Vector3 localScale = Vector3::One;
  bool hasParent = false;  // stays true when the parent is gone
  Ref<Transform> parent;
  bool hasLeader = false;  // stays true when `followed` is gone
  Ref<Transform> followed;
  Ref<Transform> skinSlot;
};
