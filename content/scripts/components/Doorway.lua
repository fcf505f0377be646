-- A box that hears who walks through it.

local Doorway = class("Doorway")

function Doorway:__init__(component) end

function Doorway:OnEnterSpaceBox(id) print("Number " .. id .. " walks into the doorway.") end
function Doorway:OnExitSpaceBox(id) print("Number " .. id .. " walks out of the doorway.") end

function Doorway:Awake() end
function Doorway:OnEnable() end
function Doorway:Start() end
function Doorway:OnDisable() end
function Doorway:__destroy__() print("The doorway has gone with its scene.") end
