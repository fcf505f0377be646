#pragma once

#include <cstdint>
#include <map>

#include "platform/scene/scene_object.h"

class ACTActor;

// The characters that live, by their numbers.
class ACTSystemActorManager {
 public:
  // Makes a character of a model, by that record, which may be missing.
  platform::Ref<ACTActor> CreateActor(platform::SceneObject& actorModel, int32_t id);
  // The same with a copy of the model that the record itself holds, as those of tools do. Null without one.
  platform::Ref<ACTActor> CreateActor(int32_t id);

  void DestroyActor(int32_t id);
  platform::Ref<ACTActor> GetActor(int32_t id) const;  // null if there is none
  const std::map<int32_t, platform::Ref<ACTActor>>& actors() const { return all; }

  // A character calls it as it ends.
  void OnActorDestroy(int32_t id) { all.erase(id); }

 private:
  int32_t curMaxID = 0;  // numbers are never used again
  std::map<int32_t, platform::Ref<ACTActor>> all;
};
