-- The way into the game, and the way back when the line breaks.

local Login = require "login"
local LostLine = require "lost_line"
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
  Connection.Leave()
  Login.Show("Connecting...")
  ServerProxyFacade.Connect(host, tonumber(port), logIn)
end

function CSCALL_ON_CHECK_DEF_NOMATCH()
  fail("The servers know other entities than this client. It needs an update.")
  ServerProxyFacade.Disconnect()
end

function CSCALL_ON_CHECK_DEF_NO_SERVICE() print("The login server can't check the definitions now.") end

-- While nobody plays, a closed line is no loss: the client also closes it when it is handed over.
local isPlaying = false

-- Seconds before each attempt that the script makes by itself; the client waits one more. Then the player decides.
local PAUSES = {0, 5, 10, 20}
local attempts = 0
local rest  -- seconds until the next one

-- The player is in the game.
function Connection.Watch()
  isPlaying = true
  ServerProxyFacade.EnableTimeout(true)
  ServerProxyFacade.IsEnableReconnect(true)
end

-- He leaves it, or logs in anew.
function Connection.Leave()
  isPlaying, attempts, rest = false, 0, nil
  LostLine.Close()
end

OnFrame:Add(function(seconds)
  if not rest then return end
  rest = rest - seconds
  if rest > 0 then return end
  rest = nil
  LuaFacade.TryReConnect()
end)

local function tell(news, tryAgain)
  print("The line is lost. " .. news)
  LostLine.Show(news, tryAgain)
end

local function comeBackIn(seconds)
  rest = seconds
  tell("Trying to come back...")
end

-- The line is lost, or an attempt to come back has failed.
function CSCALL_ON_RECONNECT_ASK()
  if not isPlaying then return end
  attempts = attempts + 1
  local pause = PAUSES[attempts]
  if pause then return comeBackIn(pause) end
  tell("The server doesn't answer.", function() comeBackIn(0) end)
end

-- The game server no longer knows the player, or not what he has missed. The line to it may still close.
function CSCALL_ON_CONNECTION_LOST()
  if not isPlaying then return end
  isPlaying, rest = false, nil
  tell("Please start the game again.")
end

function CSCALL_ON_RECONNECT_SUCCEEDED()
  print("The client is back in the game.")
  attempts = 0
  LostLine.Close()
end

return Connection
