#pragma once

#include <queue>
#include <string>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"

class EntityCreature;

// Blob shadows, for when there are no real ones: a flat spot on the ground below each creature, which shrinks
// as that rises. It costs no ray, since models know the height of their ground.
class ProjectionManager final : public platform::Object {
 public:
  struct Texts : foundation::Names<Texts> {
    const std::string PROJECTION_PATH = Text(11180);
  };

  static ProjectionManager& GetInstance() { return platform::Singleton<ProjectionManager>(); }
  ProjectionManager();

  // All who are in the world get theirs. Shadows move only while the player is there, too.
  void Run();
  void Stop();
  // The first time this loads the spot. All wait for that.
  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();
  void OnCreatureEnterWorld(EntityCreature& creature);
  void OnCreatureLeaveWorld(EntityCreature& creature);

 private:
  using Spot = platform::Ref<platform::Transform>;
  struct Shadow {
    platform::Ref<EntityCreature> creature;
    Spot spot;
  };

  void LoadTemplate();
  void GiveAll();
  void OnTemplateLoaded(platform::Ref<platform::SceneObject> object);
  void Update();
  std::vector<Shadow>::iterator Find(EntityCreature& creature);
  Spot TakeSpot();
  void Release(const Shadow& shadow);

  std::vector<Shadow> shadows;
  std::queue<Spot> freeSpots;
  bool isRunning = false;
  bool isRequested = false;                         // the spot
  const platform::Ref<platform::SceneObject> root;  // of all spots
  platform::Ref<platform::SceneObject> original;    // null until it has come
};
