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
// The servers announce these, too, but they have nothing to do in the client.
constexpr std::array<std::string_view, 11> ServerEntities = {
    "SpaceLoader", "GameMgr",      "UserMgr",     "BossMgr",   "MapMgr", "TeamMgr",
    "MailMgr",     "mail_private", "mail_public", "PeddleMgr", "ware"};
}  // namespace

EntityArrivals::EntityArrivals(EntityMgr& registry) : registry(registry) {
  const RPCEvents& events = RPCEvents::Instance();
  EventDispatcher::AddEventListener<&EntityArrivals::CreateAOIEntity>(events.AOINewEntity, this);
  EventDispatcher::AddEventListener<&EntityArrivals::TakeAttributes>(events.OtherAttriSync, this);
  EventDispatcher::AddEventListener<&EntityArrivals::TakePose>(events.OtherEntityPosSync, this);
  EventDispatcher::AddEventListener<&EntityArrivals::TakeTeleport>(events.OtherEntityPosTeleport, this);
}

void EntityArrivals::TryDestroyAOIEntityFromQueue(uint32_t id) {
  std::erase_if(waiting, [id](const Record& info) { return info->id == id; });
}

// Whoever was announced twice comes with the later record in the end.
CellAttachedInfo* EntityArrivals::Find(uint32_t id) const {
  const auto found =
      std::find_if(waiting.rbegin(), waiting.rend(), [id](const Record& info) { return info->id == id; });
  return found == waiting.rend() ? nullptr : found->get();
}

std::shared_ptr<EntityDef> EntityArrivals::GetEntityDef(uint32_t id) const {
  const CellAttachedInfo* const info = Find(id);
  return info ? info->entity : nullptr;
}

void EntityArrivals::TakeAttributes(AttachedInfo* news) {
  CellAttachedInfo* const info = Find(news->id);
  if (!info) return;
  for (const auto& change : news->props) {
    const auto known =
        std::ranges::find(info->props, change->Property, [](const auto& one) { return one->Property; });
    auto& attribute = known != info->props.end()
                          ? *known
                          : info->props.emplace_back(PlutoDataObjectPool::Get<EntityPropertyValue>());
    *attribute = *change;
  }
}

void EntityArrivals::TakePose(CellAttachedInfo* news) {
  CellAttachedInfo* const info = Find(news->id);
  if (!info) return;
  info->x = news->x;
  info->y = news->y;
  info->z = news->z;
  info->eulerAnglesX = news->eulerAnglesX;
  info->eulerAnglesY = news->eulerAnglesY;
  info->eulerAnglesZ = news->eulerAnglesZ;
}

// A teleport keeps the height.
void EntityArrivals::TakeTeleport(CellAttachedInfo* news) {
  CellAttachedInfo* const info = Find(news->id);
  if (!info) return;
  info->x = news->x;
  info->z = news->z;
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
  OwnedEntity released = registry.GetEntityTypePool().Take(info.entity->Name, tag);
  const bool isReused = released != nullptr;
  if (isReused) released->id = info.id;
  Entity& entity = isReused ? registry.GetEntitys().Add(std::move(released))
                            : registry.CreateEntity(info.id, info.entity->Name);
  try {
    if (isReused) entity.OnReuse(info.id);
    SynEntityAttrsForCreate(entity, info);
  } catch (...) {
    DestroyForGood(info.id);
    throw;
  }
  if (!registry.HasLeft(entity)) entity.SetPosition(info.Position());
  if (!registry.HasLeft(entity)) entity.SetRotation(info.Rotation());
  if (registry.HasLeft(entity)) return;
  entity.cacheTag = tag;  // only now: who comes from a pool never enters the world again
  if (!isReused) entity.OnEnterWorld();
  if (!registry.HasLeft(entity) && registry.IsInSpace()) entity.OnEnterSpace();
}

// An entity that has arrived by half would fail whoever meets it, and again after its pool.
void EntityArrivals::DestroyForGood(uint32_t id) {
  if (Entity* entity = registry.GetEntity(id)) entity->cacheTag = 0;
  registry.DestroyEntity(id);
}

void EntityArrivals::Renew(Entity& entity, const CellAttachedInfo& info) {
  SynEntityAttrsForCreate(entity, info);
  if (!registry.HasLeft(entity)) entity.SetRotation(info.Rotation());
  if (!registry.HasLeft(entity)) entity.Teleport(info.Position());
}

// Gives 0 if the type has no pool, or the record no tag.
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
