#pragma once

#include <cstdint>
#include <map>

#include "platform/scene/scene_object.h"

class ACTActor;

// The registry of all living characters, by their numbers.
class ACTSystemActorManager {
 public:
  // Makes a character of a model. `id` is that of its record, which may be missing.
  platform::Ref<ACTActor> CreateActor(platform::SceneObject& actorModel, int32_t id);
  // Makes a character of a copy of the model in the record itself. Only records of tools have one; null
  // otherwise.
  platform::Ref<ACTActor> CreateActor(int32_t id);

  void DestroyActor(int32_t id);
  platform::Ref<ACTActor> GetActor(int32_t id) const;  // null if there is none
  const std::map<int32_t, platform::Ref<ACTActor>>& actors() const { return all; }

  // Called by each character as it ends.
  void OnActorDestroy(int32_t id) { all.erase(id); }

 private:
  int32_t curMaxID = 0;  // numbers are never used again
  std::map<int32_t, platform::Ref<ACTActor>> all;
};
