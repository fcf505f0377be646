-- Classes by name, since the client asks for objects by the names of their classes:
--
--   local Wolf = class("Wolf", Monster)
--   function Wolf:Howl() print(self.attrs.name .. " howls.") end

local classes = {}

-- An object finds its functions in its class, and then in the base.
function class(name, base)
  assert(not classes[name], "there are two classes " .. name)
  local members = setmetatable({className = name}, base)
  members.__index = members
  classes[name] = members
  return members
end

-- Its `__init__` is called by whoever made it.
local function new(members) return setmetatable({}, members) end

-- A type of entity without a class of its own has what all have.
function CSCALL_CREATE_ENTITY(entityType, entity)
  local object = new(classes[entityType] or classes.BaseEntity)
  object:__init__(entity)
  return object
end

-- The client binds the object to its component, and calls `__init__` then.
function CSCALL_CREATE_LUA_BEHAVIOUR(className)
  return new(classes[className] or error("there is no class " .. className))
end

function CSCALL_CREATE_TABLE() return {} end
