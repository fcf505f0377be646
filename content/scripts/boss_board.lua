-- The board at the top of the screen, with the hit points of a boss. When it comes up, a banner introduces him.

local UiRoot = require "ui_root"

local BossBoard = {}

-- What the banner tells, by his model. A boss with two names gets the large one.
local STORIES = {
  [1004] = {"Stone Warden", "He guards the ring, and never sleeps."},
  [1005] = {"Ember", "Drake", "Where the ground turns red, his fire will fall."},
}
local SECONDS = 3.5  -- to read that

local withPanel = UiRoot.Panel("GUI/cn/Panel_Boss/Panel_Boss.prefab", "LayerUIMain")

local function closeBanners(panel)
  panel:FindChild("Banner_Boss"):Get("XIntroduceBoss"):FadeOut()
  panel:FindChild("Banner_Normal"):Get("XIntroduceNormal"):FadeOut()
end

local shown, rest = 0, 0  -- the id of the boss; seconds for which his banner stays

OnLateFrame:Add(function(seconds)
  if rest <= 0 then return end
  rest = rest - seconds
  if rest <= 0 then withPanel(closeBanners) end
end)

local function introduce(panel, boss)
  closeBanners(panel)
  local story = STORIES[boss.monsterId] or {boss.name, ("Level %d"):format(boss.level)}
  local banner = #story == 3 and panel:FindChild("Banner_Boss"):Get("XIntroduceBoss")
    or panel:FindChild("Banner_Normal"):Get("XIntroduceNormal")
  banner:Play(unpack(story))
  rest = SECONDS
end

function BossBoard.Show(id)
  shown = id
  withPanel(function(panel)
    local boss = VornWorld.GetEntity(id)
    if shown ~= id or not boss then return end
    local board = panel:FindChild("Board")
    board.active = true
    board:FindChild("Text_Name"):Get("TextWrapper").text = boss.name
    board:FindChild("Text_Level"):Get("TextWrapper").text = ("Level %d"):format(boss.level)
    LuaFacade.AddIcon(board:FindChild("Image_Portrait/Icon"), boss.monsterId, 0, false, 1, false, false, 1, false)
    local bar = board:FindChild("Bar_Health")
    bar:Get("XHPBar"):AddHPListener(id)
    local trail = bar:FindChild("Image_slow"):Get("XImageFilling")
    if trail then trail:SetValueDirectly(boss.curHPRate) end  -- what the last boss had is no loss of his
    introduce(panel, boss)
  end)
end

function BossBoard.Hide()
  shown = 0
  withPanel(function(panel)
    if shown ~= 0 then return end
    local board = panel:FindChild("Board")
    board:FindChild("Bar_Health"):Get("XHPBar"):RemoveHPListener()
    board.active = false
    closeBanners(panel)
  end)
end

return BossBoard
