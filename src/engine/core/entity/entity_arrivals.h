#pragma once

#include <cstdint>
#include <deque>
#include <memory>

#include "platform/core/object.h"

class Entity;
class EntityMgr;
struct CellAttachedInfo;

// The servers' entities that have come into view. They wait here, and each frame makes one of them, so that a
// crowd costs no long frame.
class EntityArrivals final : public platform::Object {
 public:
  explicit EntityArrivals(EntityMgr& registry);

  void TryDestroyAOIEntityFromQueue(uint32_t id);
  void ClearAOICreateEntityQueue() { waiting.clear(); }
  // Makes the next one. A failure ends only that.
  void Update();

 private:
  using Record = std::shared_ptr<CellAttachedInfo>;

  void CreateAOIEntity(const Record& info) { waiting.push_back(info); }
  void DoCreateAOIEntity(const CellAttachedInfo& info);
  void Renew(Entity& entity, const CellAttachedInfo& info);
  uint32_t ReadCacheTag(const CellAttachedInfo& info) const;
  Entity* CreateEntityFromCache(const CellAttachedInfo& info, uint32_t tag);
  void SynEntityAttrsForCreate(Entity& entity, const CellAttachedInfo& info);

  EntityMgr& registry;
  std::deque<Record> waiting;  // the first to come first
};
