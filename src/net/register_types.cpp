#include "net/register_types.h"

#include "net/entity/entity.h"
#include "platform/scene/transform.h"
#include "platform/script/binding.h"

namespace net {
void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<Entity, platform::Object>("Entity")
      .Field("id", &Entity::id)
      .Field("dbid", &Entity::dbid)
      .Field("entityType", &Entity::entityType)
      .Field("typeId", &Entity::typeId)
      .Field("position", &Entity::position)
      .Field("rotation", &Entity::rotation)
      .Field("isInWorld", &Entity::isInWorld)
      .Field("canBeAttached", &Entity::canBeAttached)
      .Field("isOpenWait", &Entity::isOpenWait)
      .Field("cacheTag", &Entity::cacheTag)
      .Field("pet_eid", &Entity::pet_eid)
      .Field("owner_id", &Entity::owner_id)
      .Field("OnEnterWorldCB", &Entity::OnEnterWorldCB)
      .Field("OnLeaveWorldCB", &Entity::OnLeaveWorldCB)
      .Field("timeStamp", &Entity::timeStamp)
      .Property("localToWorldMatrix", &Entity::localToWorldMatrix)
      .Method("OnInit", &Entity::OnInit)
      .Method("OnEnterWorld", &Entity::OnEnterWorld)
      .Method("OnLeaveWorld", &Entity::OnLeaveWorld)
      .Method("OnReuse", &Entity::OnReuse)
      .Method("OnRelease", &Entity::OnRelease)
      .Method("OnEnterSpace", &Entity::OnEnterSpace)
      .Method("OnLeaveSpace", &Entity::OnLeaveSpace)
      .Method("OnCellAttached", &Entity::OnCellAttached)
      .Method("SetAttr", &Entity::SetAttr)
      .Method("SetAttrsByLuaTable", &Entity::SetAttrsByLuaTable)
      .Method("RpcCallResp", &Entity::RpcCallResp)
      .Method("SetPosition", &Entity::SetPosition)
      .Method("SetRotation", &Entity::SetRotation)
      .Method("SetEuler", &Entity::SetEuler)
      .Method("Teleport", &Entity::Teleport)
      .Method("GetTransform", &Entity::GetTransform)
      .Method("RpcCall", &Entity::RpcCall)
      .Method("ActionRpcCall", &Entity::ActionRpcCall)
      .Method("ListRpcCall", &Entity::ListRpcCall)
      .Method("RegisterWait", &Entity::RegisterWait)
      .Method("ClearWait", &Entity::ClearWait);
}
}  // namespace net
