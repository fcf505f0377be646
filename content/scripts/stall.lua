-- What the smith sells, in groups. `equipment` is a record of the action data, whose model has a child "root".
-- The price is in coins.

return {
  {name = "Swords", goods = {
    {name = "Knight's sword", price = 90, equipment = 111, damage = 24},
    {name = "Ember blade", price = 240, equipment = 112, damage = 52},
  }},
  {name = "Daggers", goods = {
    {name = "Ember dagger", price = 75, equipment = 113, damage = 17},
    {name = "Frost dagger", price = 80, equipment = 114, damage = 18},
  }},
  {name = "Staffs", goods = {
    {name = "Oak staff", price = 70, equipment = 115, damage = 21},
  }},
}
