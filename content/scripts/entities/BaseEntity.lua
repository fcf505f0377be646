-- What all entities have in common.

local BaseEntity = class("BaseEntity")

function BaseEntity:__init__(entity)
  self.entity = entity  -- the client's side: its id and position, and the calls to the server
  self.attrs = {}       -- what the server has told, by the names in the definitions
end

-- All that it arrives with, at once.
function BaseEntity:__setattrstable__(attrs)
  for name, value in pairs(attrs) do self.attrs[name] = value end
end

function BaseEntity:__setattr__(name, value)
  self.attrs[name] = value
  self:OnAttrChanged(name, value)
end

-- 64 bits come as decimal text, because a Lua number is exact only below 2^53.
function BaseEntity:__setattr64__(name, digits)
  local number = tonumber(digits)
  self:__setattr__(name, math.abs(number) < 2 ^ 53 and number or int64.new(digits))
end

-- It goes to a pool, and comes back as another entity.
function BaseEntity:__release__() self.attrs = {} end
function BaseEntity:__reuse__(newId) end
-- It ends.
function BaseEntity:__desctor__() end

function BaseEntity:OnEnterWorld() end
function BaseEntity:OnLeaveWorld() end
function BaseEntity:OnEnterSpace() end
function BaseEntity:OnLeaveSpace() end
function BaseEntity:OnCellAttached() end
function BaseEntity:OnAttrChanged(name, value) end

-- These come to creatures alone: their model has come, or its animations have; one of those calls something
-- out; they die, and live again, as each one does that comes back from a pool.
function BaseEntity:OnActorLoaded() end
function BaseEntity:OnControllerLoaded() end
function BaseEntity:OnAnimationEvent(text) end
function BaseEntity:OnDeath() end
function BaseEntity:OnRelive() end

-- Calls the server. It always takes that for a call of the player's entity.
function BaseEntity:Call(method, ...) self.entity:RpcCall(method, {...}) end

return BaseEntity
