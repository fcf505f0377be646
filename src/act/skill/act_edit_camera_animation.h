#pragma once

#include <string>
#include <string_view>

#include "act/skill/character_life.h"

// Takes the main camera, on whose object it lies, for a ride: an animated object is loaded, which follows a
// character and carries the camera under its "camera_slot"; without one the camera waits at the origin.
// Meanwhile the camera's own motions rest. However the ride ends, the camera goes on from where it is. Only
// who destroys that object himself takes the camera along.
class ACTEditCameraAnimation final : public platform::Component {
 public:
  // For so many seconds of game time, which begin now. A ride that goes on gives way. `slotName` is the bone
  // to follow; for an empty or an unknown one it is the character himself.
  void Play(std::string_view path, float seconds, ACTActor& actor, std::string_view slotName);
  void Stop();

 private:
  template <class T> using Ref = platform::Ref<T>;

  void OnFrame() override;
  void OnDestroyed() override { Stop(); }

  void OnLoaded(uint32_t ride, Ref<platform::SceneObject> animation);
  void Follow() const;
  void GetOff();
  void LetMotionsRest(bool rest) const;

  bool isPlaying = false;
  bool isAway = false;    // the camera, from its own motions
  uint32_t lastRide = 0;  // their number
  std::string animationPath;
  float duration = 0;  // what is left of it
  CharacterLife target;
  Ref<platform::Transform> targetTrans;    // he himself, or his bone
  Ref<platform::SceneObject> animationGO;  // null until it has come
};
