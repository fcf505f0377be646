-- Shows what a chunk made of table text gives.

function ShowHero(chunk)
  local hero = assert(loadstring(chunk))()
  print(("%s has %d hit points, stands at (%g, %g) and has the id %s."):format(
    hero.name, hero.hp, hero.pos[1], hero.pos[2], tostring(hero.id)))
end
