#include "platform/script/binding.h"
#include "world/billboard/entity_billboard.h"
#include "world/register_types.h"

void world::RegisterBillboards(platform::TypeRegistry& types) {
  types.Add<EntityBillboard, platform::Component>("EntityBillboard")
      .Constant("BBT_Normal", EntityBillboard::BBT_Normal)
      .Constant("BBT_Elite", EntityBillboard::BBT_Elite)
      .Constant("BBT_Npc", EntityBillboard::BBT_Npc)
      .Constant("BBT_OtherPlayer", EntityBillboard::BBT_OtherPlayer)
      .Constant("BBT_Boss", EntityBillboard::BBT_Boss)
      .Method("SetEntityID", &EntityBillboard::SetEntityID)
      .Field("entityId", &EntityBillboard::entityId)
      .Property("entity", &EntityBillboard::entity)
      .Field("isHide", &EntityBillboard::isHide)
      .Method("Show", &EntityBillboard::Show)
      .Method("Hide", &EntityBillboard::Hide);
}
