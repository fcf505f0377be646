-- The way into the game, and the way back when the line breaks.

local Login = require "login"
local LostLine = require "lost_line"
local Sdk = require "sdk"

local Connection = {}

-- While nobody plays, a closed line is no loss: the client also closes it when it is handed over.
local isPlaying = false

-- One thing at a time waits: the next attempt to come back, or the end of a login that gets no answer.
local rest, whenOver  -- seconds
local function after(seconds, run) rest, whenOver = seconds, run end

OnFrame:Add(function(seconds)
  if not rest then return end
  rest = rest - seconds
  if rest > 0 then return end
  rest = nil
  whenOver()
end)

-- The way in.

local PATIENCE = 30  -- seconds that the servers have to let the player in
local CONNECTING = "Connecting..."
local isOutdated  -- then only an update helps
local enter

local function tell(news, tryAgain)
  print(news)
  Login.Show(news, tryAgain)
end

-- Often no reason is known: servers that let nobody in say nothing, or only the log hears of it. The phone may tell of a
-- failure at any time.
local function giveUp(reason)
  if isPlaying or isOutdated then return end
  tell(reason or "The login has failed.", enter)
end

local function logIn(isConnected)
  if not isConnected then return giveUp() end
  -- We hear only of a check that fails, so the login can't wait for it. From here the client finds its way to
  -- the game server, which attaches the player's account.
  ServerProxyFacade.CheckDefMD5()
  Sdk.LogIn(function(account)
    if isOutdated then return end
    after(PATIENCE, giveUp)
    ServerProxyFacade.Login(account)
  end, giveUp)
end

function enter()
  local host, port = SystemConfig.GetValueInCfg("LoginServer"):match("^(.+):(%d+)$")
  if not host then
    print("The cfg names no login server, so nobody logs in.")
    return
  end
  isPlaying, isOutdated, rest = false, false, nil
  LostLine.Close()
  -- The former character would tell the login server of its moves, and the new game may give its id to another.
  if VornWorld.Player then VornWorld.DestroyEntity(VornWorld.Player.id) end
  Login.Show(CONNECTING)
  ServerProxyFacade.EnableTimeout(false)  -- the login server is silent while the player types his password
  ServerProxyFacade.Connect(host, tonumber(port), logIn)
end

CSCALL_ON_INIT_VIDEO_END = enter  -- start-up is over

function CSCALL_ON_CHECK_DEF_NOMATCH()
  isOutdated = true
  tell("The servers know other entities than this client. It needs an update.")
  ServerProxyFacade.Disconnect()
end

function CSCALL_ON_CHECK_DEF_NO_SERVICE() print("The login server can't check the definitions now.") end

-- The way back.

-- Seconds before each attempt that the script makes by itself; the client waits one more. Then the player decides.
local PAUSES = {0, 5, 10, 20}
local attempts

-- The player is in the game.
function Connection.Watch()
  Login.Change(CONNECTING)  -- slow servers may have let him in after all
  isPlaying, attempts, rest = true, 0, nil
  ServerProxyFacade.EnableTimeout(true)
  ServerProxyFacade.IsEnableReconnect(true)
end

local function tellOfLoss(news, tryAgain)
  print("The line is lost. " .. news)
  LostLine.Show(news, tryAgain)
end

local function comeBackIn(seconds)
  after(seconds, LuaFacade.TryReConnect)
  tellOfLoss("Trying to come back...")
end

-- The line is lost, or an attempt to come back has failed.
function CSCALL_ON_RECONNECT_ASK()
  if not isPlaying then return end
  attempts = attempts + 1
  local pause = PAUSES[attempts]
  if pause then return comeBackIn(pause) end
  tellOfLoss("The server doesn't answer.", function() comeBackIn(0) end)
end

-- The game server no longer knows the player, or not what he has missed. The line to it may still close.
function CSCALL_ON_CONNECTION_LOST()
  if not isPlaying then return end
  isPlaying, rest = false, nil
  LuaFacade.HideWaitingResLoading()  -- it would lie over the button
  tellOfLoss("The game has gone on without you.", enter)
end

function CSCALL_ON_RECONNECT_SUCCEEDED()
  print("The client is back in the game.")
  attempts = 0
  LostLine.Close()
end

return Connection
