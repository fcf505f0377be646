/*
 * Binds the methods of `EntityStatic` to the names by which scripts call them. The strings are
 * what scripts depend on, so a C++ method can be renamed freely while its string stays.
 * `FlyToEntity` is entered twice, and the form that takes an entity id does nothing.
 */
#include "platform/script/binding.h"
#include "world/register_types.h"
#include "world/statics/entity_static.h"

void world::RegisterStatics(platform::TypeRegistry& types) {
  types.Add<EntityStatic, EntityLuaBase>("EntityStatic")
      .Method("SetModel", &EntityStatic::SetModel)
      .Method("DestroyModel", &EntityStatic::DestroyModel)
      .Method("InitModelScale", &EntityStatic::InitModelScale)
      .Method("SetEffectModel", &EntityStatic::SetEffectModel)
      .Method("DestroyEffectModel", &EntityStatic::DestroyEffectModel)
      .Method("SetTargetPos", &EntityStatic::SetTargetPos)
      .Method("BounceToTargetPos", &EntityStatic::BounceToTargetPos)
      .Method("PlaceToTargetPos", &EntityStatic::PlaceToTargetPos)
      .Method("FlyToEntity", &EntityStatic::FlyToEntity)
      .Method("FlyToEntity", [](EntityStatic&, uint32_t /*entityId*/) {})  // old scripts still call it
      .Method("GetBillboardSlot", &EntityStatic::GetBillboardSlot);
}
