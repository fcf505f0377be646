-- The friends of the player with their portraits, and her own. She can also say something here. ./run services
-- goes there.

require "components.FriendsPanel"

return require("ui_root").Screen("GUI/cn/Panel_Friends/Panel_Friends.prefab", "FriendsPanel")
