#include <fmt/format.h>

#include <memory>
#include <string>

#include "engine/core/entity/attribute_chunk.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/start/bare_driver.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "lua/driver/lua_driver.h"
#include "net/messages/records/attached_info.h"
#include "platform/scene/scene_object.h"
#include "platform/script/binding.h"
#include "support/bare_lua.h"
#include "support/comparison.h"
#include "support/world.h"
#include "world/entity/entity_lua_base.h"

namespace {
constexpr int Attributes = 20;
constexpr int Setters = 25;
constexpr uint32_t Id = EntityMgr::ClientEntityIDMax;

// Numbers and texts by turns.
bool IsText(int number) { return number % 2; }
std::string NameOf(int number) { return fmt::format("attribute_{}", number); }

// An entity with as many setters as a creature.
struct Rat : EntityLuaBase {
  Rat() {
    using platform::Conversion;
    RegisterForClass([this] {
      for (int number = 0; number < Setters; ++number) {
        RegisterPropertySetDelegate(
            IsText(number) ? Conversion<std::string>::shape : Conversion<int32_t>::shape, NameOf(number));
      }
    });
  }

  static const platform::Type& RegisterType() {
    platform::TypeRegistry& types = platform::TypeRegistry::Instance();
    platform::Rows<Rat> rows = types.Add<Rat, EntityLuaBase>("Rat");
    for (int number = 0; number < Setters; ++number) {
      IsText(number) ? rows.Field(NameOf(number), &Rat::text) : rows.Field(NameOf(number), &Rat::number);
    }
    return types.Get("Rat");
  }

  int32_t number = 0;
  std::string text;
};

// One class, whose methods do nothing.
constexpr const char* Script = R"(
  local nothing = function() end
  local Rat = {__setattr__ = nothing, __setattrstable__ = nothing, OnEnterWorld = nothing,
               OnLeaveWorld = nothing, __desctor__ = nothing}
  Rat.__index = Rat
  function CSCALL_CREATE_ENTITY() return setmetatable({}, Rat) end
  return CSCALL_CREATE_ENTITY())";

void BindAll(platform::LuaState& scripts) { scripts.BindAll(); }

// Scripts that know one type, the rat.
struct Rats {
  Rats() {
    engine::BareDriver::Create();
    LuaDriver::BindClasses.Set<&BindAll>();
    platform::SceneObject::Create("scripts")->Add<LuaDriver>();  // which needs no main script
    LuaDriver::Instance()->DoString(Script);
    EntityMgr::Instance().RegisterEntityType("Rat", Rat::RegisterType());
  }
  const bench::World world;
};

void SetAttribute(benchmark::State& state) {
  const Rats rats;
  EntityMgr& registry = EntityMgr::Instance();
  Entity& rat = registry.CreateEntity(Id, "Rat");
  const platform::Value level(int32_t{5});
  for (auto _ : state) registry.SetAttr(rat, "level", level);
}

void CallBareMethod(benchmark::State& state) {
  lua_State* lua = bench::NewBareState(Script);
  for (auto _ : state) {
    lua_getfield(lua, 1, "__setattr__");
    lua_pushvalue(lua, 1);
    lua_pushstring(lua, "level");
    lua_pushinteger(lua, 5);
    lua_pcall(lua, 3, 0, 0);
  }
  lua_close(lua);
}

const bench::Row EntityAttribute({.name = "entity_attribute",
                                  .measured = SetAttribute,
                                  .atMost = 3,
                                  .baseline = CallBareMethod,
                                  .baselineText = "a bare lua_getfield and lua_pcall"});

platform::Value ValueOf(int number) {
  return IsText(number) ? platform::Value(fmt::format("value {}", number)) : platform::Value(number);
}

std::shared_ptr<CellAttachedInfo> MakeRecord() {
  std::shared_ptr<CellAttachedInfo> record = PlutoDataObjectPool::Get<CellAttachedInfo>();
  record->id = Id;
  record->entity = std::make_shared<EntityDef>();
  record->entity->Name = "Rat";
  for (int number = 0; number < Attributes; ++number) {
    auto& attribute = record->props.emplace_back(PlutoDataObjectPool::Get<EntityPropertyValue>());
    attribute->Property = std::make_shared<EntityDefProperties>();
    attribute->Property->Name = NameOf(number);
    attribute->Value = ValueOf(number);
  }
  return record;
}

// The more classes the scripts know, the later they first collect their garbage, and until then each chunk
// takes new memory from the system, which costs more than all the rest.
constexpr int UntilCollected = 1000;

void ArriveAndLeave(benchmark::State& state) {
  const Rats rats;
  EntityMgr& registry = EntityMgr::Instance();
  const std::shared_ptr<CellAttachedInfo> record = MakeRecord();
  const RPCEvents& events = RPCEvents::Instance();
  const auto comeAndGo = [&] {
    EventDispatcher::TriggerEvent(events.AOINewEntity, record);
    registry.Update();
    EventDispatcher::TriggerEvent(events.AOIDelEntity, Id);
    platform::FreeRetired();
  };
  for (int i = 0; i < UntilCollected; ++i) comeAndGo();
  for (auto _ : state) comeAndGo();
}

void RunBareChunk(benchmark::State& state) {
  lua_State* lua = bench::NewBareState(Script);
  AttributeChunk attributes;
  for (int number = 0; number < Attributes; ++number) attributes.Add(NameOf(number), ValueOf(number));
  const std::string_view chunk = attributes.Finish();
  for (auto _ : state) {
    luaL_loadbuffer(lua, chunk.data(), chunk.size(), "Rat");
    lua_pcall(lua, 0, 1, 0);
    lua_pop(lua, 1);
  }
  lua_close(lua);
}

const bench::Row EntityArrival({.name = "entity_arrival",
                                .measured = ArriveAndLeave,
                                .atMost = 3,
                                .baseline = RunBareChunk,
                                .baselineText = "loading and running the chunk of its attributes"});
}  // namespace
