-- What the client tells of the device, the screen and itself.

local Device = {}

function CSCALL_ON_SET_DEVICE_INFO(memoryMb, model, operatingSystem, id)
  Device.id = id
  print(("This is a %s with %d MB and %s."):format(model, memoryMb, operatingSystem))
end

-- Both are empty on other devices.
function CSCALL_ON_SET_IOS_DEVICE_INFO(gameVersion, id) Device.id = id ~= "" and id or Device.id end

function CSCALL_SET_CLINET_IP(address) print("Its address is " .. address .. ".") end
function CSCALL_SET_CLINET_MAC_ADDR(address) print("Its network card is " .. address .. ".") end

-- The client doesn't say which of the two it does.
function CSCALL_ON_APPLICATION_PAUSE()
  Device.isPaused = not Device.isPaused
  print(Device.isPaused and "The client pauses." or "The client goes on.")
end

-- The back key; only if the cfg wants it handled.
function CSCALL_KEY_DOWN_ESCAPE() print("There is nothing to go back to.") end

-- The last call of all. The connection is closed already.
function CSCALL_ON_APPLICATION_QUIT() print("Good night.") end

return Device
