#include "engine/core/entity/entity_mgr.h"

#include <utility>

#include "engine/core/entity/entity_names.h"
#include "engine/core/entity/entity_property_manager.h"
#include "engine/core/update/update_register.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "net/definitions/def_parser.h"
#include "net/messages/pluto.h"
#include "net/proxy/remote_proxy.h"
#include "platform/core/singleton.h"

using namespace platform;

namespace {
void LeaveWorld(Entity& entity) try { entity.OnLeaveWorld(); } catch (const std::exception& error) {
  LoggerHelper::Error(error.what());
}

// While an object of this class lives, nobody else destroys the entity of that id.
class Leaving {
 public:
  Leaving(std::unordered_set<uint32_t>& ids, uint32_t id) : ids(ids), id(id) { ids.insert(id); }
  Leaving(const Leaving&) = delete;
  ~Leaving() { ids.erase(id); }

 private:
  std::unordered_set<uint32_t>& ids;
  const uint32_t id;
};
}  // namespace

EntityMgr& EntityMgr::Instance() { return Singleton<EntityMgr>(); }

EntityMgr::EntityMgr() {
  UpdateRegister::GetInstance().RegisterUpdate<&EntityMgr::Update>("EntityMgr.Update", this);
  EventDispatcher::AddEventListener<&EntityMgr::DestroyEntity>(RPCEvents::Instance().AOIDelEntity, this);
  Pluto::GetEntity.Set(Delegate<std::shared_ptr<EntityDef>(uint32_t)>::Of<&EntityMgr::GetEntityDef>(this));
  RemoteProxy::DestroyAllOtherServerEntities.Set(
      Action<>::Of<&EntityMgr::DestroyAllOtherServerEntities>(this));
}

void EntityMgr::RegisterEntityType(std::string_view entityTypeName, const Type& entityClass) {
  entityNameType.try_emplace(std::string(entityTypeName), &entityClass);
}

void EntityMgr::RegisterDefaultEntityType(const Type& entityClass) { defaultEntityType = &entityClass; }

std::shared_ptr<EntityDef> EntityMgr::GetEntityDef(uint32_t id) const {
  const Entity* entity = GetEntity(id);
  return entity ? entity->entityDef : arrivals.GetEntityDef(id);
}

Entity& EntityMgr::CreateEntity(uint32_t id, std::string_view entityTypeName) {
  if (Entity* known = GetEntity(id)) return *known;

  OwnedEntity made = Make(entityTypeName);
  made->id = id;
  made->entityDef = DefParser::Instance().GetEntityByName(entityTypeName);
  made->entityType = entityTypeName;
  made->OnInit();
  Entity& entity = entities.Add(std::move(made));

  const EntityNames& names = EntityNames::Instance();
  if (entityTypeName.starts_with(names.PLAYER_HEAD)) TakeRole(entity, currentEntity);
  if (entityTypeName.starts_with(names.SHOW_PLAYER_HEAD)) TakeRole(entity, currentShowEntity);
  return entity;
}

OwnedEntity EntityMgr::Make(std::string_view entityTypeName) const {
  const auto registered = entityNameType.find(entityTypeName);
  const Type* entityClass = registered == entityNameType.end() ? defaultEntityType : registered->second;
  if (!entityClass) throw Error("no class is registered for the entity type \"{}\"", entityTypeName);
  std::unique_ptr<Object> made = entityClass->make ? entityClass->make() : nullptr;
  Entity* entity = dynamic_cast<Entity*>(made.get());
  if (!entity) throw Error("{} cannot be made as the entity type \"{}\"", entityClass->name, entityTypeName);
  made.release();
  return OwnedEntity(entity);
}

// The entity that had the role goes only now, so that its hooks find the new one registered.
void EntityMgr::TakeRole(Entity& entity, Ref<Entity>& role) {
  if (role) DestroyEntity(role->id);
  if (!HasLeft(entity)) role = entity;
}

Entity& EntityMgr::CreateEntity(uint32_t id, std::string_view entityTypeName, const AttrSet& attrSet) {
  Entity& entity = CreateEntity(id, entityTypeName);
  try {
    if (attrSet && !HasLeft(entity)) attrSet(entity);
  } catch (const std::exception& error) {
    LoggerHelper::Error("CreateClientEntity error:entityID:{0}:{1}:{2}", id, entityTypeName, error.what());
  }
  if (!HasLeft(entity)) entity.OnEnterWorld();
  if (!HasLeft(entity) && inSpace) entity.OnEnterSpace();
  return entity;
}

Entity& EntityMgr::CreateClientEntity(std::string_view entityTypeName, const AttrSet& attrSet) {
  return CreateEntity(clientIDs.Take(entities), entityTypeName, attrSet);
}

void EntityMgr::DestroyEntity(uint32_t id) {
  arrivals.TryDestroyAOIEntityFromQueue(id);
  Entity* entity = GetEntity(id);
  if (!entity || leaving.contains(id)) return;
  const Leaving mark(leaving, id);

  if (currentEntity == entity) currentEntity = nullptr;
  if (currentShowEntity == entity) currentShowEntity = nullptr;
  EntityPropertyManager::Instance().OnDestroyEntity(entity);
  const uint32_t tag = entity->cacheTag;
  if (tag == 0) {
    LeaveWorld(*entity);
    entities.Take(id);
    return;
  }
  try {
    entity->OnRelease();
  } catch (...) {
    entity->id = id;  // the registry knows the entity by this one, whatever the hook has made of it
    throw;
  }
  OwnedEntity released = entities.Take(id);  // the script may have changed the entity's own id and tag
  released->cacheTag = tag;
  pools.Put(std::move(released));
}

void EntityMgr::SetAttr(Entity& entity, std::string_view attrName, const Value& value) {
  entity.SetAttr(attrName, value);
  if (!HasLeft(entity)) SetAttrDelegate(entity, attrName, value);
}

void EntityMgr::SetAttrDelegate(Entity& entity, std::string_view attrName, const Value& value) {
  if (const Property* setter = entity.GetPropertySetDelegate(attrName)) setter->Set(&entity, value);
  if (!HasLeft(entity)) EntityPropertyManager::Instance().TriggerEvent(entity, attrName);
}

// An entity is not registered during its `OnInit`, and has no tag yet.
bool EntityMgr::HasLeft(const Entity& entity) const {
  return !entity.IsAlive() || (entity.cacheTag != 0 && !entities.Holds(entity));
}

template <class Action> void EntityMgr::Visit(const std::vector<Ref<Entity>>& chosen, Action action) {
  for (const Ref<Entity>& entity : chosen) {
    if (entity && entities.Holds(*entity)) action(*entity);
  }
}

void EntityMgr::OnEnterScene() {
  inSpace = true;
  Visit(entities.GetAll(), [](Entity& entity) { entity.OnEnterSpace(); });
}

void EntityMgr::OnLeaveScene() {
  inSpace = false;
  Visit(entities.GetAll(), [](Entity& entity) { entity.OnLeaveSpace(); });
}

// Each hook may put more into the pools, or clear them itself.
void EntityMgr::ClearEntityPool() {
  while (const OwnedEntity entity = pools.TakeAny()) LeaveWorld(*entity);
}

// All stay registered until the last has had its hook. An entity that is leaving already is passed over.
void EntityMgr::DestroyAllEntities() {
  std::vector<uint32_t> left;
  Visit(entities.GetAll(), [&](Entity& entity) {
    if (!leaving.insert(entity.id).second) return;
    left.push_back(entity.id);
    LeaveWorld(entity);
  });
  arrivals.ClearAOICreateEntityQueue();
  for (const uint32_t id : left) {
    leaving.erase(id);
    entities.Take(id);
  }
}

void EntityMgr::DestroyAllOtherEntities() {
  arrivals.ClearAOICreateEntityQueue();
  DestroyAllThat([this](const Entity& entity) { return CanClearWhenDestroyAll(entity); });
  ClearEntityPool();
}

bool EntityMgr::CanClearWhenDestroyAll(const Entity& entity) const {
  if (currentShowEntity.Get() == &entity) return false;
  const Entity* player = currentEntity.Get();
  if (!player) return true;
  const EntityNames& names = EntityNames::Instance();
  const bool isSpirit = entity.entityType == names.ENTITY_TYPE_NAME_PERI && entity.owner_id == player->id;
  return &entity != player && entity.id != player->pet_eid && !isSpirit &&
         entity.entityType != names.ENTITY_TYPE_NAME_UISHOWENTITY;
}

// After a relogin the server announces anew who is there, also those who still wait here.
void EntityMgr::DestroyAllOtherServerEntities() {
  arrivals.ClearAOICreateEntityQueue();
  DestroyAllThat(
      [this](const Entity& entity) { return !IsClientEntity(entity) && currentEntity.Get() != &entity; });
}

// The choice is made before the first entity goes. One whose release fails is not fit for its pool, and
// leaves the world for good.
template <class Test> void EntityMgr::DestroyAllThat(Test test) {
  std::vector<Ref<Entity>> chosen = entities.GetAll();
  std::erase_if(chosen, [&](const Ref<Entity>& entity) { return !test(*entity); });
  Visit(chosen, [this](Entity& entity) {
    const uint32_t id = entity.id;
    try {
      DestroyEntity(id);
    } catch (const std::exception& error) {
      entity.cacheTag = 0;
      LoggerHelper::Except(error, fmt::format("release of {} {}", entity.entityType, id));
      DestroyEntity(id);
    }
  });
}
