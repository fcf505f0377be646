-- The client runs this script once, when its services stand. What follows is up to the functions that it calls:
-- those that begin with "CSCALL_", and those of the entities' and components' tables.

require "class"  -- from system/, where the client also looks for scripts
require "device"
require "connection"
require "entities"
require "components.Campfire"
