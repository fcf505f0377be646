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

  // Not built yet: a new character of that record; whom a character belongs to; and other states for its
  // animator, by vocation or path, with the weapons on its back or in its hands.
  static void CreateActor(int32_t id, const platform::Action<platform::Ref<ACTActor>>& callback,
                          bool immediately);
  static platform::Ref<Entity> GetOwner(platform::Ref<ACTActor> actor);
  static void SetUIActorController(platform::Ref<ACTActor> actor, bool packUpWeapon, int32_t vocation,
                                   const platform::Action<>& callBack);
  static void SetCreateActorController(platform::Ref<ACTActor> actor, bool packUpWeapon, int32_t vocation,
                                       const platform::Action<>& callBack);
  static void SetActorCityState(platform::Ref<ACTActor> actor, bool packUpWeapon, int32_t vocation,
                                const platform::Action<>& callBack);
  static void SetTransformActorCityState(platform::Ref<ACTActor> actor, bool packUpWeapon,
                                         std::string_view controllerPath, const platform::Action<>& callBack);
};
