#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/object.h"

class ACTActor;
class Entity;

// The operations of the action system that the game calls.
struct ACTSystemAdapter {
  // Reads the records, perhaps on another thread, and makes the object that runs the system. `callback` runs
  // once that is ready. A missing or damaged file is logged. Its records are left out then, and so are those
  // of all later files.
  static void InitACTSystem(const platform::Action<>& callback);

  // The paths of models and effects, for those who load them in advance. Empty for an id without a record.
  static std::string GetActorModelPath(int32_t id);
  static std::string GetVisualFXPath(int32_t id);

  // Gives a new character of that record or, after an error line, null. Without `immediately` it is loaded
  // only when no other character is.
  static void CreateActor(int32_t id, const platform::Action<platform::Ref<ACTActor>>& callback,
                          bool immediately);
  // The entity that owns a character. Null if there is none any more.
  static platform::Ref<Entity> GetOwner(platform::Ref<ACTActor> actor);

  // These four give the animator of a character another controller, and put its weapons on its back or,
  // without `packUpWeapon`, into its hands. `callBack` runs once the controller is in place. Without an
  // `AnimatorProxy` on the model nothing happens.
  using ActorRef = platform::Ref<ACTActor>;
  static void SetUIActorController(ActorRef actor, bool packUpWeapon, int32_t vocation,
                                   const platform::Action<>& callBack);
  static void SetCreateActorController(ActorRef actor, bool packUpWeapon, int32_t vocation,
                                       const platform::Action<>& callBack);
  // With these two the character also takes the ready stance.
  static void SetActorCityState(ActorRef actor, bool packUpWeapon, int32_t vocation,
                                const platform::Action<>& callBack);
  static void SetTransformActorCityState(ActorRef actor, bool packUpWeapon, std::string_view controllerPath,
                                         const platform::Action<>& callBack);
};
