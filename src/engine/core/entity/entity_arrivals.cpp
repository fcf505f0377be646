#include "engine/core/entity/entity_arrivals.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <utility>

#include "engine/core/entity/attribute_chunk.h"
#include "engine/core/entity/entity_mgr.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "net/messages/records/attached_info.h"

using namespace platform;

namespace {
// They live on the servers only, although these announce them.
constexpr std::array<std::string_view, 11> ServerEntities = {
    "SpaceLoader", "GameMgr",      "UserMgr",     "BossMgr",   "MapMgr", "TeamMgr",
    "MailMgr",     "mail_private", "mail_public", "PeddleMgr", "ware"};
}  // namespace

EntityArrivals::EntityArrivals(EntityMgr& registry) : registry(registry) {
  EventDispatcher::AddEventListener<&EntityArrivals::CreateAOIEntity>(RPCEvents::Instance().AOINewEntity,
                                                                      this);
}

void EntityArrivals::TryDestroyAOIEntityFromQueue(uint32_t id) {
  std::erase_if(waiting, [id](const Record& info) { return info->id == id; });
}

void EntityArrivals::Update() {
  if (waiting.empty()) return;
  const Record next = std::move(waiting.front());
  waiting.pop_front();
  DoCreateAOIEntity(*next);
}

void EntityArrivals::DoCreateAOIEntity(const CellAttachedInfo& info) {
  if (!info.entity || std::ranges::count(ServerEntities, info.entity->Name)) return;
  if (Entity* known = registry.GetEntity(info.id)) return Renew(*known, info);

  const uint32_t tag = ReadCacheTag(info);
  Entity* reused = CreateEntityFromCache(info, tag);
  Entity& entity = reused ? *reused : registry.CreateEntity(info.id, info.entity->Name);
  entity.cacheTag = tag;

  try {
    SynEntityAttrsForCreate(entity, info);
  } catch (...) {
    registry.DestroyEntity(info.id);  // without its managers it would be a trap for whoever meets it
    throw;
  }
  if (!registry.HasLeft(entity)) entity.SetPosition(info.Position());
  if (!registry.HasLeft(entity)) entity.SetRotation(info.Rotation());
  if (!registry.HasLeft(entity) && !reused) entity.OnEnterWorld();
  if (!registry.HasLeft(entity) && registry.IsInSpace()) entity.OnEnterSpace();
}

void EntityArrivals::Renew(Entity& entity, const CellAttachedInfo& info) {
  SynEntityAttrsForCreate(entity, info);
  if (!registry.HasLeft(entity)) entity.SetRotation(info.Rotation());
  if (!registry.HasLeft(entity)) entity.Teleport(info.Position());
}

// 0 unless the type has a pool and the record its tag.
uint32_t EntityArrivals::ReadCacheTag(const CellAttachedInfo& info) const {
  if (!registry.GetEntityTypePool().Contains(info.entity->Name)) return 0;
  for (const auto& attribute : info.props) {
    if (!attribute->Property->CacheTag) continue;
    if (const auto* tag = attribute->Value.GetIf<uint32_t>()) return *tag;
    throw Error("{} is pooled by {}, which must be a uint32, not {}", info.entity->Name,
                attribute->Property->Name, attribute->Value.Describe());
  }
  return 0;
}

Entity* EntityArrivals::CreateEntityFromCache(const CellAttachedInfo& info, uint32_t tag) {
  OwnedEntity released = registry.GetEntityTypePool().Take(info.entity->Name, tag);
  if (!released) return nullptr;
  released->id = info.id;
  Entity& entity = registry.GetEntitys().Add(std::move(released));
  entity.OnReuse(info.id);
  return &entity;
}

// Setters and listeners come first, one attribute after the other. Then the script gets all of them at once.
void EntityArrivals::SynEntityAttrsForCreate(Entity& entity, const CellAttachedInfo& info) {
  if (!registry.IsEntityTypeRegistered(entity.entityType)) return;
  AttributeChunk chunk;
  for (const auto& attribute : info.props) {
    if (registry.HasLeft(entity)) return;
    const std::string& name = attribute->Property->Name;
    registry.SetAttrDelegate(entity, name, attribute->Value);
    chunk.Add(name, attribute->Value);
  }
  if (!registry.HasLeft(entity)) entity.SetAttrsByLuaTable(chunk.Finish());
}
