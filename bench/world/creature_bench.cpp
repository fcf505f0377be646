#include "engine/core/entity/entity_mgr.h"
#include "engine/start/bare_driver.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "lua/api/bound_classes.h"
#include "lua/driver/lua_driver.h"
#include "net/messages/records/attached_info.h"
#include "platform/scene/scene_object.h"
#include "platform/types/type_registry.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int Others = 2000;
constexpr uint32_t Id = EntityMgr::ClientEntityIDMax;

// One class, whose methods do nothing.
constexpr const char* Script = R"(
  local nothing = function() end
  local Monster = {__setattrstable__ = nothing, OnEnterWorld = nothing, OnLeaveWorld = nothing,
                   __desctor__ = nothing}
  Monster.__index = Monster
  function CSCALL_CREATE_ENTITY() return setmetatable({}, Monster) end)";

std::shared_ptr<CellAttachedInfo> MakeMonster() {
  const std::pair<const char*, Value> attributes[] = {{"speed", 450.0f},
                                                      {"state_cell", 0u},
                                                      {"vocation", uint16_t{1}},
                                                      {"cur_hp", int64_t{80}},
                                                      {"max_hp", int64_t{80}},
                                                      {"level", uint16_t{3}},
                                                      {"facade", ""},
                                                      {"name", "Grey Wolf"},
                                                      {"fight_idle_state", uint8_t{0}},
                                                      {"buff_allclients", ""},
                                                      {"pk_mode", uint8_t{0}},
                                                      {"cur_mp", int16_t{10}},
                                                      {"max_mp", int16_t{10}},
                                                      {"target_id", 0u},
                                                      {"team_id", 0u},
                                                      {"faction_id", uint8_t{2}},
                                                      {"online_flag", uint8_t{1}},
                                                      {"pk_value", uint16_t{0}},
                                                      {"server_id", 1u},
                                                      {"guild_name", "Wolves"}};
  std::shared_ptr<CellAttachedInfo> record = PlutoDataObjectPool::Get<CellAttachedInfo>();
  record->id = Id;
  record->entity = std::make_shared<EntityDef>();
  record->entity->Name = "Monster";
  for (const auto& [name, value] : attributes) {
    auto& attribute = record->props.emplace_back(PlutoDataObjectPool::Get<EntityPropertyValue>());
    attribute->Property = std::make_shared<EntityDefProperties>();
    attribute->Property->Name = name;
    attribute->Value = value;
  }
  return record;
}

// A creature comes and goes among 2,000 others.
void ComeAndGo(benchmark::State& state, std::string_view className) {
  const bench::World world;
  engine::BareDriver::Create();
  LuaDriver::BindClasses.Set<&lua_api::BindClasses>();
  SceneObject::Create("scripts")->Add<LuaDriver>();  // which needs no main script
  LuaDriver::Instance()->DoString(Script);
  EntityMgr& registry = EntityMgr::Instance();
  registry.RegisterEntityType("Monster", TypeRegistry::Instance().Get(className));
  for (int i = 1; i <= Others; ++i) registry.CreateEntity(Id + i, "Monster", {});

  const std::shared_ptr<CellAttachedInfo> record = MakeMonster();
  const RPCEvents& events = RPCEvents::Instance();
  for (auto _ : state) {
    EventDispatcher::TriggerEvent(events.AOINewEntity, record);
    registry.Update();
    EventDispatcher::TriggerEvent(events.AOIDelEntity, Id);
    FreeRetired();
  }
}

const bench::Row CreatureArrival({.name = "creature_arrival",
                                  .measured = [](auto& state) { ComeAndGo(state, "EntityCreature"); },
                                  .atMost = 2,
                                  .baseline = [](auto& state) { ComeAndGo(state, "EntityDropItems"); },
                                  .baselineText = "the same with an entity that has no setters"});
}  // namespace
