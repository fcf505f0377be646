-- The way into the game, and what follows when the line breaks.

local Login = require "login"
local Sdk = require "sdk"

local Connection = {}

local function fail(reason)
  print(reason)
  Login.Show(reason)
end

local function logIn(isConnected)
  if not isConnected then return fail("The login server doesn't answer.") end
  -- We hear only of a check that fails, so the login can't wait for it. From here the client finds its way to
  -- the game server, which attaches the player's account.
  ServerProxyFacade.CheckDefMD5()
  Sdk.LogIn(ServerProxyFacade.Login, fail)
end

-- Start-up is over.
function CSCALL_ON_INIT_VIDEO_END()
  local host, port = SystemConfig.GetValueInCfg("LoginServer"):match("^(.+):(%d+)$")
  if not host then
    print("The cfg names no login server, so nobody logs in.")
    return
  end
  Login.Show("Connecting...")
  ServerProxyFacade.Connect(host, tonumber(port), logIn)
end

function CSCALL_ON_CHECK_DEF_NOMATCH()
  fail("The servers know other entities than this client. It needs an update.")
  ServerProxyFacade.Disconnect()
end

function CSCALL_ON_CHECK_DEF_NO_SERVICE() print("The login server can't check the definitions now.") end

-- Only for a player who is in the game: the client also closes a line when it is handed over, and would take
-- that for a loss.
function Connection.Watch()
  ServerProxyFacade.EnableTimeout(true)
  ServerProxyFacade.IsEnableReconnect(true)
end

-- A game asks the player here, and calls `LuaFacade.TryReConnect()` if he wants to.
function CSCALL_ON_RECONNECT_ASK() print("The line is lost. Shall the client reconnect?") end
function CSCALL_ON_CONNECTION_LOST() print("The line is lost for good.") end
function CSCALL_ON_RECONNECT_SUCCEEDED() print("The client is back in the game.") end

return Connection
