#include "engine/core/world/vorn_world.h"

#include <utility>

#include "engine/core/update/update_register.h"
#include "foundation/log/logger_helper.h"
#include "net/definitions/def_parser.h"

using namespace platform;

void VornWorld::Init() { DefParser::Instance().InitEntityData(); }

Entity& VornWorld::CreateEntity(std::string_view entityTypeName, const EntityMgr::AttrSet& attrSet) {
  LoggerHelper::Error("CreateEntity:{0}", entityTypeName);
  return EntityMgr::Instance().CreateClientEntity(entityTypeName, attrSet);
}

Entity& VornWorld::CreateEntity(uint32_t entityId, std::string_view entityTypeName,
                                const EntityMgr::AttrSet& attrSet) {
  return EntityMgr::Instance().CreateEntity(entityId, entityTypeName, attrSet);
}

void VornWorld::SynEntityAttr(Entity& entity, std::string_view attrName, const Value& value) {
  EntityMgr::Instance().SetAttr(entity, attrName, value);
}

void VornWorld::RpcCall(std::string_view funcname, const List& args) {
  const Ref<Entity> player = Player();
  if (!player) return LoggerHelper::Warning("RpcCall without a player: {0}", funcname);
  player->RpcCall(funcname, args);
}

void VornWorld::RegisterUpdate(std::string_view name, Action<> func) {
  UpdateRegister::GetInstance().RegisterUpdate(name, std::move(func));
}

void VornWorld::UnregisterUpdate(std::string_view name, const Action<>& func) {
  UpdateRegister::GetInstance().UnregisterUpdate(name, func);
}

void VornWorld::RegisterLateUpdate(std::string_view name, Action<> func) {
  UpdateRegister::GetInstance().RegisterLateUpdate(name, std::move(func));
}

void VornWorld::UnregisterLateUpdate(std::string_view name, const Action<>& func) {
  UpdateRegister::GetInstance().UnregisterLateUpdate(name, func);
}
