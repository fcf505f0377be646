-- The platform's SDK, on devices that have one: the login, orders, sharing and permissions.

local cjson = require "cjson"
local Device = require "device"

local Sdk = {}

local NoSdk = 0
local Submitted = 0

local function manager() return PlatformSdkMgr.Instance end
local function isThere() return manager().PlatformSdkMgrType ~= NoSdk end

-- Gives `run` the account that logs in, or `fail` the reason, if one is known. On a device without an SDK the account is
-- the device itself.
function Sdk.LogIn(run, fail)
  if not isThere() then return run(Device.id) end
  manager():InitWxID()  -- for sharing
  manager().sdkTipHandler = function(code, _, reason) fail(reason) end
  LuaFacade.LoginSDK(function(channel, userId, product, token) run(userId) end,
                     function(code) end)  -- never called: the handler hears of failures
end

-- Tells the SDK who the login server says has logged in. Its reports then name him.
function Sdk.Confirm(userId)
  if not isThere() then return end
  LuaFacade.OnLoginRspSDK(cjson.encode{content = {data = {userId = userId}}}, function(answer) end)
end

-- Orders something for money, which the server hands out once that is paid. `run` hears whether the order stands.
function Sdk.Buy(ware, run)
  manager().voucherHandler = function(result, order) run(result == Submitted, order) end
  local me = VornWorld.Player
  local order = ("%d-%s"):format(me.id, ware.id)  -- a real game has each order numbered by its server
  LuaFacade.BuyMarkt(order, tostring(me.id), me.name, tostring(me.level), "0", "1", "The camp",
                     ware.price, ware.count, ware.name, "coins", ware.id, ware.text, "1", me.guild_name, "", "0", "")
end

-- `run` hears whether the link was shared, and else why not.
function Sdk.Share(title, text, link, run)
  manager().wxShareResultHandler = run
  manager():ShareLink(title, text, link)
end

-- Whether the player has given a permission. If not, the device asks him, and `run` hears of a yes.
function Sdk.Check(permission, run)
  LuaFacade.SetOnCheckPermissionSucessCB(run)
  return LuaFacade.CheckPermission(permission)
end

return Sdk
