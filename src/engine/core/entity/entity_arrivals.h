#pragma once

#include <cstdint>
#include <deque>
#include <memory>

#include "platform/core/object.h"

class Entity;
class EntityMgr;
struct AttachedInfo;
struct CellAttachedInfo;
struct EntityDef;

// Lets the servers' entities wait for their turn when they come into the area of interest (AOI), which is
// what the player may see. Each frame makes one of them, so that a crowd costs no long frame. What the
// servers tell of them meanwhile, they bring along.
class EntityArrivals final : public platform::Object {
 public:
  explicit EntityArrivals(EntityMgr& registry);

  void TryDestroyAOIEntityFromQueue(uint32_t id);
  void ClearAOICreateEntityQueue() { waiting.clear(); }
  // Null if no such entity waits.
  std::shared_ptr<EntityDef> GetEntityDef(uint32_t id) const;
  // Makes the next entity. A failure goes to the caller and ends only that entity.
  void Update();

 private:
  using Record = std::shared_ptr<CellAttachedInfo>;

  void CreateAOIEntity(const Record& info) { waiting.push_back(info); }
  void TakeAttributes(AttachedInfo* news);
  void TakePose(CellAttachedInfo* news);
  void TakeTeleport(CellAttachedInfo* news);
  CellAttachedInfo* Find(uint32_t id) const;
  void DoCreateAOIEntity(const CellAttachedInfo& info);
  void DestroyForGood(uint32_t id);
  void Renew(Entity& entity, const CellAttachedInfo& info);
  uint32_t ReadCacheTag(const CellAttachedInfo& info) const;
  void SynEntityAttrsForCreate(Entity& entity, const CellAttachedInfo& info);

  EntityMgr& registry;
  std::deque<Record> waiting;  // in the order of their coming
};
