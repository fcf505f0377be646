-- The scripts' side of the tour's chapter "records": they see bytes, and know the numbers of the fields.

local pb = require("pb")

local CASTER_ID, DAMAGES = 1, 4
local TARGET_ID, DAMAGE = 1, 2

-- The values of each field, by its number.
local function read(bytes)
  local fields = {}
  for _, field in ipairs(pb.read(bytes)) do
    local number, value = field[1], field[3]
    fields[number] = fields[number] or {}
    table.insert(fields[number], value)
  end
  return fields
end

function ShowDamage(bytes)
  local info = read(bytes)
  for _, unitBytes in ipairs(info[DAMAGES]) do
    local unit = read(unitBytes)
    print(("A script reads: %s deals %s to %s."):format(
      tostring(info[CASTER_ID][1]), tostring(pb.as("int", unit[DAMAGE][1])), tostring(unit[TARGET_ID][1])))
  end
end
