#pragma once

#include <queue>
#include <string>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"

class EntityCreature;

// Blob shadows, for when there are no real ones: a flat spot on the ground below each creature, which shrinks
// as the creature rises. They cost no ray, since models know the height of their ground.
class ProjectionManager final : public platform::Object {
 public:
  struct Texts : foundation::Names<Texts> {
    const std::string PROJECTION_PATH = Text(11180);
  };

  static ProjectionManager& GetInstance() { return platform::Singleton<ProjectionManager>(); }
  ProjectionManager();

  // Gives all creatures in the world their shadows. These move only while the player is there, too.
  void Run();
  void Stop();
  // The first call loads the template, and all shadows wait for that.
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
  bool isRequested = false;                         // the template
  const platform::Ref<platform::SceneObject> root;  // of all spots
  platform::Ref<platform::SceneObject> original;    // the template; null until it has loaded
};
