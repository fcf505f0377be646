-- The client runs this script once, at the end of start-up.

-- What follows is up to the functions that the client calls: those whose names begin with "CSCALL_", and
-- those in the tables of entities and components.
require "class"  -- from system/, where the client also looks for scripts
require "device"
require "connection"
require "scenes"
require "entities"
require "controls"
require "fights"
require "lone_fights"
require "screen"
require "settings"
require "skills"
require "travels"
require "work"
require "news"
require "components.Campfire"
require "components.Doorway"
require "components.ResourceProgressBar"

-- The interface comes first, since the numbers of fights and the names of creatures live in it.
require("ui_root").With(function() end)
