#include "world/register_types.h"

#include "act/actor/act_actor.h"
#include "platform/script/binding.h"
#include "world/entity/entity_account.h"
#include "world/entity/entity_drop_items.h"
#include "world/entity/game_object_pool_manager.h"
#include "world/entity/lua_space_box.h"

namespace world {
namespace {
using platform::Tail;

// Takes any arguments, since old scripts still call it.
void SetAttrs(EntityLuaBase& entity, const Tail&) { entity.SetAttrs(); }
}  // namespace

void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<EntityLuaBase, Entity>("EntityLuaBase")
      .Field("IsPlayerCanDelActor", &EntityLuaBase::Switches::IsPlayerCanDelActor, EntityLuaBase::Shared)
      .Property("luaEntity", &EntityLuaBase::luaEntity)
      .Method("SetAttr64", &EntityLuaBase::SetAttr64)
      .Method("SetAttrs", SetAttrs)
      .Method("IsPlayer", &EntityLuaBase::IsPlayer)
      .Method("IsAvatar", &EntityLuaBase::IsAvatar)
      .Method("IsShowPlayer", &EntityLuaBase::IsShowPlayer)
      .Method("CreateTempCube", &EntityLuaBase::CreateTempCube);

  RegisterCreature(types);
  RegisterPlayer(types);
  RegisterStatics(types);
  types.Add<EntityDropItems, EntityLuaBase>("EntityDropItems")
      .Method("SetModelIds", &EntityDropItems::SetModelIds);
  types.Add<EntityAccount, EntityLuaBase>("EntityAccount")
      .Handler("sync_time_resp", &EntityAccount::sync_time_resp);

  types.Add<GameObjectPoolManager, platform::Object>("GameObjectPoolManager")
      .Method("GetInstance", &GameObjectPoolManager::GetInstance)
      .Method("CreateActorGameObject", &GameObjectPoolManager::CreateActorGameObject)
      .Method("CreateStaticModelGameObject", &GameObjectPoolManager::CreateStaticModelGameObject)
      .Method("ReleaseStaticModelGameObject", &GameObjectPoolManager::ReleaseStaticModelGameObject)
      .Method("BeforeLoadScene", &GameObjectPoolManager::BeforeLoadScene)
      .Method("Clear", &GameObjectPoolManager::Clear);
  types.Add<LuaSpaceBox, LuaBehaviour>("LuaSpaceBox");
  RegisterBillboards(types);
}
}  // namespace world
