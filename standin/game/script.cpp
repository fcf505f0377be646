#include "standin/game/script.h"

#include "platform/data/lua_table.h"
#include "platform/data/parse_integer.h"
#include "platform/script/lua_guard.h"
#include "platform/types/conversion.h"

namespace standin {
namespace {
// What scripts are written in. Only these lines see the functions of `scene`.
constexpr std::string_view Language = R"(
  local scene = scene
  _G.scene = nil

  local sleepers, handlers, waiting, entities = {}, {}, {}, {}

  local function expect(kind, value)
    if type(value) ~= kind then error(kind .. ' expected, got ' .. type(value), 3) end
  end

  local function resume(strand, ...)
    local isFine, problem = coroutine.resume(strand, ...)
    if isFine then return end
    local isTold = type(problem) ~= 'string' or problem:find('\nstack traceback:', 1, true)
    error(isTold and problem or debug.traceback(strand, problem), 0)
  end

  function start(run, ...)
    expect('function', run)
    resume(coroutine.create(run), ...)
  end

  -- It lasts until the next frame at least.
  function wait(seconds)
    expect('number', seconds)
    local now = scene.now()
    table.insert(sleepers, {strand = coroutine.running(), since = now, due = now + seconds * 1e6})
    coroutine.yield()
  end

  -- Who is due first comes first; of several, who has waited longest.
  local function take_sleeper(now)
    local first
    for place, sleeper in ipairs(sleepers) do
      local isOver = sleeper.since < now and sleeper.due <= now
      if isOver and (not first or sleeper.due < sleepers[first].due) then first = place end
    end
    return first and table.remove(sleepers, first)
  end

  local function listen(list, event, listener)
    scene.check_event(event)
    list[event] = list[event] or {}
    table.insert(list[event], listener)
  end

  function on(event, run)
    expect('function', run)
    listen(handlers, event, run)
  end

  function wait_for(event)
    listen(waiting, event, coroutine.running())
    return coroutine.yield()
  end

  local Entity = {}
  Entity.__index = Entity

  local function know(id, type)
    entities[id] = setmetatable({id = id, type = type}, Entity)
    return entities[id]
  end

  function attach(type, attributes, dbid) return know(scene.attach(type, attributes, dbid), type) end
  function spawn(type, attributes, pose) return know(scene.spawn(type, attributes, pose), type) end
  function spawn_all(rows)
    local types, attributes, poses, spawned = {}, {}, {}, {}
    for i, row in ipairs(rows) do types[i], attributes[i], poses[i] = row[1], row[2] or {}, row[3] or {} end
    for i, id in ipairs(scene.spawn_all(types, attributes, poses)) do spawned[i] = know(id, types[i]) end
    return unpack(spawned)
  end

  for _, name in ipairs{'attach_cell', 'call', 'set', 'move', 'teleport', 'pull', 'despawn'} do
    local act = scene[name]
    Entity[name] = function(entity, ...) act(entity.id, ...) end
  end

  local strands = {}

  function strands.run(text, name)
    local script, problem = load(text, name)
    if not script then error(problem, 0) end
    start(script)
  end

  function strands.raise(event, first, ...)
    if event == 'move' then first = entities[first] end
    local always, once = handlers[event] or {}, waiting[event] or {}
    waiting[event] = nil
    for i = 1, #always do start(always[i], first, ...) end
    for _, strand in ipairs(once) do resume(strand, first, ...) end
  end

  function strands.wake()
    local now = scene.now()
    for sleeper in take_sleeper, now do resume(sleeper.strand) end
  end

  return strands
)";
}  // namespace

Script::Script(Functions given) : functions(std::move(given)) {
  for (const auto& table : functions) lua.Bind(*table);
  for (const std::string_view module : {"pb", "struct", "cjson"}) {
    lua.OpenModule(module);
    lua.Globals().Set(module, lua.LoadedModules().Get(module));
  }
  strands = platform::LuaCall(lua, platform::LuaCall::Chunk{Language, platform::OwnChunk})
                .Run<platform::LuaTableRef>();
}

void Script::Run(std::string_view text, std::string_view name) {
  strands.GetFunction("run").Call(text, name);
}

void Script::Raise(std::string_view event, const platform::List& arguments) {
  platform::Tail given;
  for (const platform::Value& argument : arguments) given.push_back(ToScript(argument));
  strands.GetFunction("raise").Call(event, given);
}

// As a value, a `LuaTable` would be an object to the script.
platform::Value Script::ToScript(const platform::Value& value) {
  const auto* table = value.GetIf<std::shared_ptr<platform::LuaTable>>();
  if (!table) return value;
  const platform::LuaTableRef copy = lua.NewTable();
  for (const auto& [key, item] : **table) {
    if ((*table)->IsKeyString(key)) {
      copy.Set(key, ToScript(item));
    } else {
      copy.Set(platform::ParseInteger<int64_t>(key).value(), ToScript(item));
    }
  }
  return copy;
}

void Script::Wake() { strands.GetFunction("wake").Call(); }
}  // namespace standin
