-- What has been said in the camp. An emoji leaves its room in the text by a mark.

local function emoji(name) return ("<quad name=%s size=28 width=1 />"):format(name) end

return {
  {who = "Ann", text = "Has anybody seen my horse?"},
  {who = "Ben", text = "It eats the smith's hat behind the big tent. Be quick, and bring an apple. " .. emoji("wink")},
  {who = "Ann", text = "Oh no."},
  {who = "Cora", text = "The drake is back at the old ring! We need two guards and somebody who can heal. "
                        .. "Meet at the well."},
}
