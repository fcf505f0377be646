#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/object.h"

class ACTActor;
class Entity;

// What the game asks of the action system.
struct ACTSystemAdapter {
  // Reads the records, maybe beside the frames, and makes the object that runs the system. `callback` runs
  // once it is ready. A file that is missing or damaged is logged; it and those after it leave their records
  // out.
  static void InitACTSystem(const platform::Action<>& callback);

  // For lists of what to load before it is shown. Both are empty for an id without a record.
  static std::string GetActorModelPath(int32_t id);
  static std::string GetVisualFXPath(int32_t id);

  // A new character of that record, or null with an error line if there is none. Who can wait gets it when
  // nobody else's is being loaded.
  static void CreateActor(int32_t id, const platform::Action<platform::Ref<ACTActor>>& callback,
                          bool immediately);
  // Whom a character belongs to. Null if that is nobody, or gone.
  static platform::Ref<Entity> GetOwner(platform::Ref<ACTActor> actor);

  // These give a character's animator another controller, and its weapons to its back or its hands.
  // `callBack` runs once the controller is in place. Without an `AnimatorProxy` on the model nothing happens.
  using ActorRef = platform::Ref<ACTActor>;
  static void SetUIActorController(ActorRef actor, bool packUpWeapon, int32_t vocation,
                                   const platform::Action<>& callBack);
  static void SetCreateActorController(ActorRef actor, bool packUpWeapon, int32_t vocation,
                                       const platform::Action<>& callBack);
  // With these two it also gets ready.
  static void SetActorCityState(ActorRef actor, bool packUpWeapon, int32_t vocation,
                                const platform::Action<>& callBack);
  static void SetTransformActorCityState(ActorRef actor, bool packUpWeapon, std::string_view controllerPath,
                                         const platform::Action<>& callBack);
};
