#pragma once

#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"

class Entity;

// The stage on which a copy of the player shows skills, far from all scenes. It is set up when the player
// first enters the world, and stays to the end; the copy goes with him.
class PlayerSkillPreviewManager final : public platform::Object {
 public:
  static PlayerSkillPreviewManager& GetInstance() { return platform::Singleton<PlayerSkillPreviewManager>(); }

  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();

  // The place for a duel. While its pack is missing it waits for that.
  void LoadCG1v1();
  // Hangs the copy's model below the stage, so that it stays, too.
  void SetTransform();
  // Puts the copy back before the camera of the stage, wherever he is.
  void ResetSkillShowAvater();

  const platform::Vector3 initPos{-1000, 0, -1000};  // of the stage and of the copy

 private:
  using Arrival = platform::Ref<platform::SceneObject>;

  void InitGameObject();
  void OnStageLoaded(Arrival stage);
  static void TakeVocation(Entity& copy);
  void DoLoadCG1v1(bool hasSucceeded);
  void RequestCG1v1();
  void OnCG1v1Loaded(Arrival model);

  Arrival holder;  // of all that persists here; null until the first visit
};
