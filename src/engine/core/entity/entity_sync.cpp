#include "engine/core/entity/entity_sync.h"

#include "engine/core/entity/entity_mgr.h"
#include "engine/core/entity/entity_names.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "net/messages/records/attached_info.h"
#include "platform/types/type.h"

using namespace platform;

namespace {
// The entity keeps its height.
void Teleport(Entity* entity, const CellAttachedInfo& info) {
  if (!entity) return;
  const auto [x, y, z] = info.Position();
  entity->Teleport({x, entity->position.y, z});
}

std::string DescribeTypes(const Overload& handler, const List& args) {
  std::string text = "method paras are: ";
  for (const Shape* parameter : handler.parameters.subspan(1)) text += parameter->Name() + " ";
  text += ", rpc resp paras are: ";
  for (const Value& arg : args) text += arg.Describe() + " ";
  return text;
}

// The handler's first parameter is the entity.
void CallHandler(const Overload& handler, Entity& entity, const List& args) {
  List all{Value(entity)};
  all.insert(all.end(), args.begin(), args.end());
  if (!handler.Takes(all.size()) || !handler.CallByMessage(all)) throw Error("the arguments do not fit");
}
}  // namespace

EntitySync::EntitySync(EntityMgr& registry) : registry(registry) {
  const RPCEvents& events = RPCEvents::Instance();
  EventDispatcher::AddEventListener<&EntitySync::OnEntityAttached>(events.EntityAttached, this);
  EventDispatcher::AddEventListener<&EntitySync::OnEntityCellAttached>(events.EntityCellAttached, this);
  EventDispatcher::AddEventListener<&EntitySync::RPCCall>(events.RPCResp, this);
  EventDispatcher::AddEventListener<&EntitySync::SynAvatarAttri>(events.AvatarAttriSync, this);
  EventDispatcher::AddEventListener<&EntitySync::SynOtherAttri>(events.OtherAttriSync, this);
  EventDispatcher::AddEventListener<&EntitySync::OnEntityPosSync>(events.EntityPosSync, this);
  EventDispatcher::AddEventListener<&EntitySync::OnOtherEntityPosSync>(events.OtherEntityPosSync, this);
  EventDispatcher::AddEventListener<&EntitySync::OnEntityPosTeleport>(events.EntityPosTeleport, this);
  EventDispatcher::AddEventListener<&EntitySync::OnOtherEntityPosTeleport>(events.OtherEntityPosTeleport,
                                                                           this);
}

void EntitySync::OnEntityAttached(BaseAttachedInfo* info) {
  const Ref<Entity> player = registry.CurrentEntity();
  if (!player) return CreateBaseEntity(*info);
  if (player->id == info->id) {
    if (player->canBeAttached) SynEntityAttrs(player.Get(), *info);
    return;
  }
  registry.DestroyEntity(player->id);
  CreateBaseEntity(*info);
}

// An "Avatar" becomes a "PlayerAvatar", and so the current entity, if that type has a class.
void EntitySync::CreateBaseEntity(const BaseAttachedInfo& info) {
  if (!info.entity) return LoggerHelper::Error("CreateBaseEntity Entity Attach Error.");
  const std::string playerType = EntityNames::Instance().PLAYER_HEAD + info.entity->Name;
  Entity& entity = registry.CreateEntity(
      info.id, registry.IsEntityTypeRegistered(playerType) ? playerType : info.entity->Name);
  entity.dbid = info.dbid;
  entity.entityDef = info.entity;
  SynEntityAttrs(&entity, info);
  if (!registry.HasLeft(entity)) entity.OnEnterWorld();
}

void EntitySync::OnEntityCellAttached(CellAttachedInfo* info) {
  if (!info->entity) return LoggerHelper::Error("OnEntityCellAttached Entity Attach Error.");
  Entity* player = registry.CurrentEntity().Get();
  if (!player || !player->canBeAttached || !player->entityDef) return;
  if (player->entityDef->Name != info->entity->Name) return;
  SynEntityAttrs(player, *info);
  if (!registry.HasLeft(*player)) player->OnCellAttached();
}

void EntitySync::SynAvatarAttri(AttachedInfo* info) { SynEntityAttrs(registry.CurrentEntity().Get(), *info); }
void EntitySync::SynOtherAttri(AttachedInfo* info) { SynEntityAttrs(registry.GetEntity(info->id), *info); }

void EntitySync::SynEntityAttrs(Entity* entity, const AttachedInfo& info) {
  if (!entity || !registry.IsEntityTypeRegistered(entity->entityType)) return;
  for (const auto& attribute : info.props) {
    if (registry.HasLeft(*entity)) return;
    registry.SetAttr(*entity, attribute->Property->Name, attribute->Value);
  }
}

void EntitySync::OnEntityPosSync(CellAttachedInfo* info) { Move(registry.CurrentEntity().Get(), *info); }

// A treasure follows its owner, whatever the server says.
void EntitySync::OnOtherEntityPosSync(CellAttachedInfo* info) {
  Entity* entity = registry.GetEntity(info->id);
  if (entity && entity->entityType != EntityNames::Instance().ENTITY_TYPE_NAME_FABAO) Move(entity, *info);
}

void EntitySync::Move(Entity* entity, const CellAttachedInfo& info) {
  if (!entity) return;
  entity->SetPosition(info.Position());
  if (!registry.HasLeft(*entity)) entity->SetRotation(info.Rotation());
}

void EntitySync::OnEntityPosTeleport(CellAttachedInfo* info) {
  Teleport(registry.CurrentEntity().Get(), *info);
}
void EntitySync::OnOtherEntityPosTeleport(CellAttachedInfo* info) {
  Teleport(registry.GetEntity(info->id), *info);
}

void EntitySync::RPCCall(std::string_view method, const List& args) {
  Entity* player = registry.CurrentEntity().Get();
  if (!player) return;
  const Overload* handler = player->GetMethodDelegate(method);
  if (!handler) return player->RpcCallResp(method, args);
  try {
    CallHandler(*handler, *player, args);
  } catch (const std::exception& error) {
    LoggerHelper::Error(foundation::WithoutStack("RPC resp error: method name: {0}, message: {1} {2} {3}"),
                        method, DescribeTypes(*handler, args), error.what(),
                        foundation::InnermostStack(error));
  }
}
