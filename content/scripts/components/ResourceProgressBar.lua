-- Stands behind the bar of the waiting screen, which the client fills.

local Widget = require "components.Widget"

return class("ResourceProgressBar", Widget)
