/*
 * Sets up a world in which creatures of all types can be announced, changed and removed without a
 * server. The constructor loads the definitions, starts a Lua script that stands in for the game's
 * own, and registers the types and pools; after that Arrive sends entities down the path of a
 * server message. Calls to a creature's script end up in a record that tests read, and hooks let
 * them answer. Log lines that no test has taken fail it in the destructor.
 */
#include "world/entity/creatures_test.h"

#include "act/system/act_system_driver.h"
#include "engine/core/constants/entity_config.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "net/messages/records/attached_info.h"
#include "platform/types/type_registry.h"
#include "support/sample_definitions.h"

namespace world {
using namespace platform;

namespace {
// Creature has no fixed methods: __index makes a function for any name at its first use and stores
// it in the table, so later calls find it directly. Hooks are looked up at the time of the call,
// so a test may set or clear them at any moment, and they run even for the silent setters that
// aren't recorded. In tell, select('#') counts nils too, so Ask('1, nil') gives "1 nil"; pcall's
// status is dropped, which leaves either the values or the message of a runtime error.
constexpr const char* Script = R"(
  hooks, news = {}, {}
  local silent = {__setattr__ = true, __setattr64__ = true, __setattrstable__ = true}
  local Creature = {}
  function Creature.__index(creature, name)
    creature[name] = function(self, ...)
      if not silent[name] then Record(name, ...) end
      if hooks[name] then hooks[name](self.entity, ...) end
    end
    return creature[name]
  end
  function CSCALL_CREATE_ENTITY(_, entity)
    it = entity
    return setmetatable({entity = entity}, Creature)
  end

  for _, name in ipairs{'CONTROL_UI', 'CONTROL_BOSSSTATE', 'ON_BUFFER_CHANGE', 'ON_ENEMY_AVATAR_ID_CHANGE',
                        'ON_ENEMY_AVATAR_STATE_CHANGE', 'CHANGE_SKILL_ICON', 'CHANGE_SKILL_CD',
                        'REFRESH_LAST_CAST_SPELL', 'ON_ENTITY_PLAY_SKILL_BY_ID', 'AUTO_FIGHT',
                        'BREAK_TELEPORT_SING', 'BREAK_COLLECT_SING', 'RIDE_HIDE'} do
    _G['CSCALL_' .. name] = function(...) if news[name] then news[name](...) end end
  end

  local function tell(_, ...)
    local words = {...}
    for i = 1, select('#', ...) do words[i] = tostring(words[i]) end
    return table.concat(words, ' ')
  end
  function Ask(expressions) return tell(pcall(assert(loadstring('return ' .. expressions, 'script')))) end)";
}  // namespace

CreaturesTest::CreaturesTest() {
  test::LoadSampleDefinitions();
  test::ScriptTest::RunMain(Script);
  const EntityConfig& names = EntityConfig::Instance();
  const Type& creature = TypeRegistry::Instance().Get("EntityCreature");
  for (const std::string* type :
       {&names.ENTITY_TYPE_NAME_AVATAR, &names.ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR,
        &names.ENTITY_TYPE_NAME_SKILL_SHOW_AVATAR, &names.ENTITY_TYPE_NAME_UISHOWENTITY,
        &names.ENTITY_TYPE_NAME_MONSTER, &names.ENTITY_TYPE_NAME_DUMMY, &names.ENTITY_TYPE_NAME_NPC,
        &names.ENTITY_TYPE_NAME_PET, &names.ENTITY_TYPE_NAME_FABAO, &names.ENTITY_TYPE_NAME_PERI,
        &names.ENTITY_TYPE_NAME_TRAP, &names.ENTITY_TYPE_NAME_THROWOBJECT})
    Registry().RegisterEntityType(*type, creature);
  // The player has a class of its own; the twelve types above share EntityCreature.
  Registry().RegisterEntityType(names.ENTITY_TYPE_NAME_PLAYER_AVATAR,
                                TypeRegistry::Instance().Get("EntityPlayer"));
  // The key must be the name under which Arrive adds its tag, or nothing would be found in the
  // pools.
  for (const char* type : {"Monster", "NPC", "Avatar"}) Registry().AddEntityTypePool(type, "model_id");
  ACTSystemDriver::GetInstance()->soundVolume = 0;
}

// A test that provokes problems has to call TakeProblems itself before it ends.
CreaturesTest::~CreaturesTest() { EXPECT_THAT(TakeProblems(), testing::IsEmpty()); }

std::vector<std::string> CreaturesTest::TakeProblems() {
  std::vector<std::string> lines = TakeLog();
  std::erase_if(lines, [](const std::string& line) {
    return line.find("Pluto.CurrentEntity is not set") != std::string::npos;  // the player isn't attached
  });
  return lines;
}

Ref<EntityCreature> CreaturesTest::Arrive(std::string_view type, const Attributes& attributes, uint32_t tag) {
  const std::shared_ptr<CellAttachedInfo> record = PlutoDataObjectPool::Get<CellAttachedInfo>();
  // Counts up from the end of the client's range, so these IDs can't collide with those of
  // entities from Make.
  record->id = ++lastId;
  // Positions are sent in hundredths: 200 arrives as x = 2.
  record->x = 200;
  record->entity = std::make_shared<EntityDef>();
  record->entity->Name = type;
  const auto add = [&](std::string_view name, const Value& value, bool isTag) {
    auto& attribute = record->props.emplace_back(PlutoDataObjectPool::Get<EntityPropertyValue>());
    attribute->Property = std::make_shared<EntityDefProperties>();
    attribute->Property->Name = name;
    attribute->Property->CacheTag = isTag;
    attribute->Value = value;
  };
  // The tag goes in as an attribute marked as the cache tag. 0 means none, and then the creature
  // isn't tied to a pooled one.
  if (tag != 0) add("model_id", tag, true);
  for (const auto& [name, value] : attributes) add(name, value, false);
  EventDispatcher::TriggerEvent(RPCEvents::Instance().AOINewEntity, record);
  // The event hands over the record, and the entity is looked up only after this update. A
  // creature that ends during it is no longer found.
  Registry().Update();
  return Ref<Entity>(Registry().GetEntity(record->id)).As<EntityCreature>();
}

Ref<EntityCreature> CreaturesTest::Make(std::string_view type) {
  return Ref(Registry().CreateClientEntity(type, {})).As<EntityCreature>();
}

void CreaturesTest::Leave(const Ref<EntityCreature>& creature) { Registry().DestroyEntity(creature->id); }

// Goes through the registry instead of writing the field, so the creature reacts as to a change
// from the server, for instance by dying when state_cell becomes 1.
void CreaturesTest::Set(const Ref<EntityCreature>& creature, std::string_view attribute, const Value& value) {
  Registry().SetAttr(*creature, attribute, value);
}

// The creature may still have no actor afterwards, if the ID is unknown or its state forbids a
// model.
void CreaturesTest::Dress(const Ref<EntityCreature>& creature, int32_t model) {
  creature->SetActor(model);
  Finish();
}

void CreaturesTest::Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }

std::string CreaturesTest::Ask(std::string_view expressions) {
  return LuaDriver::Instance()->InvokeFunction<std::string>("Ask", expressions);
}
}  // namespace world
