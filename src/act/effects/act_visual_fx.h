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

// One effect, from the request to its end. It waits, plays and fades; meanwhile it may fly. Its object comes
// from the pool, perhaps late or never: the effect runs on what it knows, and the object takes that over.
//
// `ACTVisualFXManager` makes, steps and owns it.
class ACTVisualFx : public platform::Object {
 public:
  using Transform = platform::Transform;
  using Vector3 = platform::Vector3;
  using Quaternion = platform::Quaternion;
  template <class T> using Ref = platform::Ref<T>;

  // Before its first tick. Times are in seconds of game time.
  uint32_t guid = 0;
  VisualFXPriority priority = VisualFXPriority::H;
  std::string perfabName;    // the template of its object
  float appearDelay = 0;     // until it plays
  float duration = 0;        // below 0 it plays until it is stopped
  float disappearDelay = 0;  // how long it fades after that
  int32_t sortOrder = -1;    // of all that it draws; -1 leaves that as it is

  // Where it is. The position is that in the world, or under a parent what that sees.
  Vector3 GetLocalPosition() const { return localPosition; }
  Quaternion GetLocalRotation() const { return localRotation; }
  Vector3 GetForward() const { return forward; }
  void SetLocalPosition(Vector3 position);
  void SetLocalRotation(Quaternion rotation);
  void SetForward(Vector3 direction);  // of the world; (0, 0, 1) leaves it to the rotation
  void SetLocalScale(Vector3 scale);
  void SetParent(Ref<Transform> transform);
  void Follow(Ref<Transform> transform) { followed = transform; }  // only its place, in each tick
  void SetSkinSlot(Ref<Transform> bone) { skinSlot = bone; }       // its skin throws the particles

  // One frame of so many seconds.
  void Update(float seconds);
  // It fades, unless it has nothing to fade with or is forced.
  void Stop(bool force = false);
  ACTVisualFXPlayState GetState() const { return state; }
  // It hangs on the object or something below it, follows or aims at that, or comes out of its skin.
  virtual bool IsOn(const platform::SceneObject& object) const;

 protected:
  // What the kinds of effect do besides.
  virtual void OnSetVisualFXObject() {}  // its object has come, and stands where it belongs
  virtual void OnPlay() {}
  virtual void OnUpdate(float /*seconds*/) {}
  virtual void OnStop() {}
  virtual bool PlaysOn() const { return false; }  // though its time is over

  // The transform of its object. Null until that comes, and once it is gone.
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
  float pastTime = 0;  // since it began to play
  ACTObjectPool::AssetObject assetObject;
  Ref<Transform> shown;

  Vector3 localPosition;
  Quaternion localRotation;
  Vector3 forward = Vector3::Forward;
  Vector3 localScale = Vector3::One;
  bool hasParent = false;  // though that may be gone by now
  Ref<Transform> parent;
  Ref<Transform> followed;
  Ref<Transform> skinSlot;
};
