#pragma once

#include <string_view>

#include "platform/core/object.h"
#include "platform/data/value.h"

class Entity;
class EntityMgr;
struct AttachedInfo;
struct BaseAttachedInfo;
struct CellAttachedInfo;

// Passes on to the entities what the servers tell of them: the attach of the player, attributes, places and
// calls. What is told of an entity that is not there is lost, unless it waits among the `EntityArrivals`.
class EntitySync final : public platform::Object {
 public:
  explicit EntitySync(EntityMgr& registry);

 private:
  void OnEntityAttached(BaseAttachedInfo* info);
  void OnEntityCellAttached(CellAttachedInfo* info);
  void CreateBaseEntity(const BaseAttachedInfo& info);

  void SynAvatarAttri(AttachedInfo* info);
  void SynOtherAttri(AttachedInfo* info);
  void SynEntityAttrs(Entity* entity, const AttachedInfo& info);

  void OnEntityPosSync(CellAttachedInfo* info);
  void OnOtherEntityPosSync(CellAttachedInfo* info);
  void OnEntityPosTeleport(CellAttachedInfo* info);
  void OnOtherEntityPosTeleport(CellAttachedInfo* info);
  void Move(Entity* entity, const CellAttachedInfo& info);

  void RPCCall(std::string_view method, const platform::List& args);

  EntityMgr& registry;
};
