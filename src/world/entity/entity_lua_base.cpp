#include "world/entity/entity_lua_base.h"

#include "engine/core/constants/entity_config.h"
#include "foundation/log/logger_helper.h"
#include "foundation/table_text/lua_literal.h"
#include "foundation/text/format.h"
#include "lua/driver/lua_driver.h"
#include "platform/data/lua_table.h"
#include "platform/physics/box_collider.h"
#include "platform/scene/cube.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
// The tables of this call have the line breaks of the mails' layout.
constexpr std::string_view MailResponse = "on_mail_action_resp";

const LuaTable* TableIn(const Value& value) {
  const auto* table = value.GetIf<std::shared_ptr<LuaTable>>();
  return table ? table->get() : nullptr;
}
}  // namespace

void EntityLuaBase::OnInit() {
  if (const auto driver = LuaDriver::Instance())
    table = driver->InvokeFunction<LuaTableRef>("CSCALL_CREATE_ENTITY", entityType, *this);
}

void EntityLuaBase::OnEnterWorld() {
  Entity::OnEnterWorld();
  if (isInWorld) CallLuaSelfFunction("OnEnterWorld");  // unless `OnEnterWorldCB` has ended it
}

void EntityLuaBase::OnLeaveWorld() {
  Entity::OnLeaveWorld();
  CallLuaSelfFunction("__desctor__");
  CallLuaSelfFunction("OnLeaveWorld");
  table = {};
}

void EntityLuaBase::OnReuse(uint32_t newId) {
  Entity::OnReuse(newId);
  CallLuaSelfFunction("__reuse__", newId);
}

void EntityLuaBase::OnRelease() {
  Entity::OnRelease();
  CallLuaSelfFunction("__release__");
}

void EntityLuaBase::OnEnterSpace() { CallLuaSelfFunction("OnEnterSpace"); }
void EntityLuaBase::OnLeaveSpace() { CallLuaSelfFunction("OnLeaveSpace"); }
void EntityLuaBase::OnCellAttached() { CallLuaSelfFunction("OnCellAttached"); }

void EntityLuaBase::SetAttr(std::string_view attrName, const Value& value) {
  if (value.GetIf<int64_t>() || value.GetIf<uint64_t>()) return SetAttr64(attrName, value);
  if (!HasTable()) return;
  if (const LuaTable* text = TableIn(value)) {
    table.CallMethod("__setattr__", attrName, MakeTable(text->GetLuaString()));
  } else {
    table.CallMethod("__setattr__", attrName, value);
  }
}

void EntityLuaBase::SetAttr64(std::string_view attrName, const Value& value) {
  if (HasTable()) table.CallMethod("__setattr64__", attrName, foundation::ToText(value));
}

void EntityLuaBase::SetAttrs() { EngineLog::Error("SetAttrs;废弃的接口，不应进入这里！！"); }

void EntityLuaBase::SetAttrsByLuaTable(std::string_view luaTableStr) {
  if (!HasTable()) return;
  if (const LuaTableRef attributes = MakeTable(luaTableStr))
    table.CallMethod("__setattrstable__", attributes);
}

void EntityLuaBase::RpcCallResp(std::string_view functionName, const List& args) try {
  if (functionName.empty()) return LoggerHelper::Error("RpcCallResp Error: empty function name");
  if (!HasTable()) return;
  const LuaFunctionRef function = table.GetFunction(functionName);
  if (!function) return LoggerHelper::Error("RpcCallResp: function {0} is not exist!", functionName);

  const auto toScript = [&](const Value& arg) -> Value {
    const LuaTable* text = TableIn(arg);
    if (!text) return arg;
    const std::string& chunk = text->GetLuaString();
    return MakeTable(functionName == MailResponse ? foundation::WithoutBreaks(chunk) : chunk);
  };
  Tail arguments;
  std::ranges::transform(args, std::back_inserter(arguments), toScript);
  function.Call(table, arguments);
} catch (const std::exception& error) {
  LoggerHelper::Except(error, fmt::format("RpcCallResp Error: function name: {}", functionName));
}

bool EntityLuaBase::IsPlayer() const { return EntityPlayer::Shared().Player.Get() == this; }

bool EntityLuaBase::IsAvatar() const {
  const EntityConfig& config = EntityConfig::Instance();
  return entityType == config.ENTITY_TYPE_NAME_AVATAR || entityType == config.ENTITY_TYPE_NAME_PLAYER_AVATAR;
}

bool EntityLuaBase::IsShowPlayer() const {
  return !Shared().IsPlayerCanDelActor && EntityPlayer::Shared().ShowPlayer.Get() == this;
}

void EntityLuaBase::CreateTempCube(Vector3 worldPosition, SceneObject& parent) {
  const Ref<SceneObject> cube = CreateCube("TempCube");
  cube->Get<BoxCollider>()->SetEnabled(false);
  cube->GetTransform().SetPosition(worldPosition);
  cube->SetParent(parent, Keep::World);
}

// Logs a missing table, unless the scripts have ended.
bool EntityLuaBase::HasTable() const {
  if (table) return true;
  if (LuaDriver::Instance()) LoggerHelper::Error("_luaEntity is null: {0}", id);
  return false;
}

// Inert if the function or the table is missing, which is logged.
LuaFunctionRef EntityLuaBase::FindLuaFunction(std::string_view name) const {
  if (!HasTable()) return {};
  LuaFunctionRef function = table.GetFunction(name);
  if (!function) LoggerHelper::Error("{0} function not found in luaState!", name);
  return function;
}

LuaTableRef EntityLuaBase::MakeTable(std::string_view chunk) const {
  LuaState* lua = table.GetState();  // null if looking up the function has ended the entity
  return lua ? lua->RunChunk<LuaTableRef>(chunk, entityType) : LuaTableRef();
}
